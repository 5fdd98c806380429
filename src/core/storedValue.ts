import { keyValue } from '@/platform/keyValue';
import { accountDataWritesAllowed, beginAccountDataOperation, canCommitAccountDataOperation } from './account/accountData';
import { type ValueStore, valueStore } from './store';

/** A small setting: a store whose value outlives the app, until the account is wiped from the phone. */
export type StoredValue<Value> = Omit<ValueStore<Value>, 'change'> & {
  /** Reads once what the phone kept. A choice that was made in the meantime stays. */
  load(): Promise<void>;
};

const resets = new Set<() => void>();

/** `parse` answers null for a text that makes no sense; the default stands in its place. */
export function storedValue<Value>(
  key: string,
  defaultValue: Value,
  parse: (text: string) => Value | null,
  format: (value: Value) => string = String,
): StoredValue<Value> {
  const { get, set, subscribe } = valueStore(defaultValue);
  let reading: Promise<void> | null = null;
  let chosen = false;

  async function read(): Promise<void> {
    const token = beginAccountDataOperation();
    if (token === null) return;
    const text = await keyValue.get(key);
    const value = text === null ? null : parse(text);
    if (value !== null && !chosen && canCommitAccountDataOperation(token)) set(value);
  }

  resets.add(() => {
    reading = null;
    chosen = false;
    set(defaultValue);
  });

  return {
    get,
    subscribe,
    load() {
      reading ??= read().catch(() => {
        reading = null;
      });
      return reading;
    },
    set(value) {
      if (!accountDataWritesAllowed()) return;
      chosen = true;
      if (value !== get()) set(value);
      // A failed write costs the choice at the next start, not now.
      keyValue.set(key, format(value)).catch(() => {});
    },
  };
}

export function resetStoredValuesForAccountDeletion(): void {
  for (const reset of resets) reset();
}
