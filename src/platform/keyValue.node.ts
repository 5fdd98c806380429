import type { KeyValue } from './contract';
import { failable } from './faults';

const values = new Map<string, string>();

/** Forgets with the process; for unit tests. */
export const keyValue: KeyValue = failable('keyValue', {
  get: async (key) => values.get(key) ?? null,
  set: async (key, value) => void values.set(key, value),
  remove: async (key) => void values.delete(key),
  keys: async () => [...values.keys()],
  async removeMany(keys) {
    for (const key of keys) values.delete(key);
  },
});
