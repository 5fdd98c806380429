import { listeners } from '@/platform/listeners';
import type { Undo } from '@/platform/undo';

/** Calls the listener at once on every change. */
type Subscribe = (listener: () => void) => Undo;

export type ValueStore<Value> = {
  get(): Value;
  set(value: Value): void;
  /** Sets some fields of an object and leaves the others. */
  change(fields: Value extends object ? Partial<Value> : never): void;
  subscribe: Subscribe;
};

/** One value a peak. A key that was never set reads as the store's default. */
export type KeyedStore<Value> = {
  get(key: string): Value;
  set(key: string, value: Value): void;
  clear(): void;
  subscribe: Subscribe;
};

export function valueStore<Value>(initial: Value): ValueStore<Value> {
  const { add: subscribe, tell } = listeners<void>();
  let value = initial;
  function set(next: Value): void {
    value = next;
    tell();
  }
  return { get: () => value, set, change: (fields) => set({ ...value, ...fields }), subscribe };
}

export function keyedStore<Value>(defaultValue: Value): KeyedStore<Value> {
  const { add: subscribe, tell } = listeners<void>();
  const values = new Map<string, Value>();
  return {
    get: (key) => (values.has(key) ? (values.get(key) as Value) : defaultValue),
    set: (key, value) => {
      values.set(key, value);
      tell();
    },
    clear: () => {
      values.clear();
      tell();
    },
    subscribe,
  };
}
