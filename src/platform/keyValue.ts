import { SQLiteStorage } from 'expo-sqlite/kv-store';
import type { KeyValue } from './contract';
import { serialQueue } from './queue';

const storage = new SQLiteStorage('kelvaron');

/** The database's calls run on a pool of threads, where a later one could overtake. */
const inTurn = serialQueue();

export const keyValue: KeyValue = {
  get: (key) => inTurn(() => storage.getItemAsync(key)),
  set: (key, value) => inTurn(() => storage.setItemAsync(key, value)),
  remove: (key) => inTurn(async () => void (await storage.removeItemAsync(key))),
  keys: () => inTurn(() => storage.getAllKeysAsync()),
  removeMany: (keys) => inTurn(() => storage.multiRemove([...keys])),
};
