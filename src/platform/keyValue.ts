import { SQLiteStorage } from 'expo-sqlite/kv-store';
import type { KeyValue } from './contract';

const storage = new SQLiteStorage('kelvaron');

let lastCall: Promise<unknown> = Promise.resolve();

/** The database's calls run on a pool of threads, where a later one could overtake. */
function inTurn<Result>(call: () => Promise<Result>): Promise<Result> {
  const result = lastCall.then(call);
  lastCall = result.catch(() => {});
  return result;
}

export const keyValue: KeyValue = {
  get: (key) => inTurn(() => storage.getItemAsync(key)),
  set: (key, value) => inTurn(() => storage.setItemAsync(key, value)),
  remove: (key) => inTurn(async () => void (await storage.removeItemAsync(key))),
  keys: () => inTurn(() => storage.getAllKeysAsync()),
  removeMany: (keys) => inTurn(() => storage.multiRemove([...keys])),
};
