type Listener = () => void;

/** Adds the listener; the returned function removes it again. */
type Subscribe = (listener: Listener) => () => void;

export type ValueStore<Value> = {
  get(): Value;
  set(value: Value): void;
  subscribe: Subscribe;
};

/** One value a peak. A key that was never set reads as the store's default. */
export type KeyedStore<Value> = {
  get(key: string): Value;
  set(key: string, value: Value): void;
  clear(): void;
  subscribe: Subscribe;
};

/** Listeners are called at once, in the order of subscription, on every change. They must not throw: nothing here catches it. */
function listeners(): { notify: Listener; subscribe: Subscribe } {
  const current = new Set<Listener>();
  return {
    notify: () => {
      for (const listener of [...current]) listener();
    },
    subscribe: (listener) => {
      current.add(listener);
      return () => {
        current.delete(listener);
      };
    },
  };
}

export function valueStore<Value>(initial: Value): ValueStore<Value> {
  const { notify, subscribe } = listeners();
  let value = initial;
  return {
    get: () => value,
    set: (next) => {
      value = next;
      notify();
    },
    subscribe,
  };
}

export function keyedStore<Value>(defaultValue: Value): KeyedStore<Value> {
  const { notify, subscribe } = listeners();
  const values = new Map<string, Value>();
  return {
    get: (key) => (values.has(key) ? (values.get(key) as Value) : defaultValue),
    set: (key, value) => {
      values.set(key, value);
      notify();
    },
    clear: () => {
      values.clear();
      notify();
    },
    subscribe,
  };
}
