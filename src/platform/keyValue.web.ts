import type { KeyValue } from './contract';
import { database, kept, resultOf } from './database.web';
import { failable } from './faults';

async function read<Result>(request: (store: IDBObjectStore) => IDBRequest<Result>): Promise<Result> {
  const transaction = (await database()).transaction('keyValue');
  return resultOf(request(transaction.objectStore('keyValue')));
}

/** The database runs transactions on one store in the order in which they were made. */
async function change(make: (store: IDBObjectStore) => void): Promise<void> {
  const transaction = (await database()).transaction('keyValue', 'readwrite');
  make(transaction.objectStore('keyValue'));
  transaction.commit();
  await kept(transaction);
}

export const keyValue: KeyValue = failable('keyValue', {
  get: async (key) => (await read<string | undefined>((store) => store.get(key))) ?? null,
  set: (key, value) => change((store) => store.put(value, key)),
  remove: (key) => change((store) => store.delete(key)),
  keys: async () => (await read((store) => store.getAllKeys())) as string[],
  removeMany: (keys) =>
    change((store) => {
      for (const key of keys) store.delete(key);
    }),
});
