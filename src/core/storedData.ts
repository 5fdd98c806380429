import { keyValue } from '@/platform/keyValue';
import { serialQueue } from '@/platform/queue';
import { beginAccountDataOperation, canCommitAccountDataOperation } from './account/accountData';
import { isRecord, jsonOf, rowsOf } from './json';
import { storedValue } from './storedValue';

// Stores of what the user made read and write here. Whatever they can make nothing of is put aside under a key of its own
// before they write over it, and they go on with the rest.

/** Whether the user is still to be told that something could not be read. */
export const unreadableNews = storedValue(
  'kelvaron.unreadableNews.v1',
  false,
  (text) => text === '1',
  (isNews) => (isNews ? '1' : '0'),
);

const ASIDE = 'kelvaron.unreadable.v1:';

/** What each store could not read, until it has been put aside. */
const found = new Map<string, ReadonlySet<unknown>>();
const inTurn = serialQueue();

/**
 * What the text under a key holds. `read` hands over whatever it cannot use; a text that is no JSON reaches it as it stands.
 * Without a text the answer is `empty`.
 */
export function readStored<Value>(
  key: string,
  text: string | null,
  empty: Value,
  read: (stored: unknown, leaveOut: (odd: unknown) => void) => Value,
): Value {
  if (text === null) return empty;
  const odd = new Set<unknown>();
  const value = read(jsonOf(text), (part) => odd.add(part));
  if (odd.size > 0) {
    found.set(key, odd);
    // On a full phone it stays where it is, and the next write tries again.
    putAside(key).catch(() => {});
  }
  return value;
}

/** The entries of a stored list that `read` understands. */
export const readStoredList = <Entry>(key: string, text: string | null, read: (entry: unknown) => Entry | null): Entry[] =>
  readStored<Entry[]>(key, text, [], (stored, leaveOut) => rowsOf(stored, read, leaveOut));

/** The entries of a stored object that are as they should be, by their names in it. */
export const readStoredRecord = <Entry>(
  key: string,
  text: string | null,
  accepts: (entry: unknown) => entry is Entry,
): Record<string, Entry> =>
  readStored(key, text, {}, (stored, leaveOut) => {
    const entries: Record<string, Entry> = {};
    if (!isRecord(stored)) leaveOut(stored);
    else {
      for (const [name, entry] of Object.entries(stored)) {
        if (accepts(entry)) entries[name] = entry;
        else leaveOut({ [name]: entry });
      }
    }
    return entries;
  });

/** Fails, and leaves the old text in place, while there is no room to put aside what could not be read of it. */
export async function writeStored(key: string, text: string): Promise<void> {
  const token = beginAccountDataOperation();
  if (found.has(key)) await putAside(key);
  if (!canCommitAccountDataOperation(token)) throw new Error('the account is being deleted');
  await keyValue.set(key, text);
}

function putAside(key: string): Promise<void> {
  const token = beginAccountDataOperation();
  return inTurn(async () => {
    const odd = found.get(key);
    if (!odd) return;
    const text = await keyValue.get(ASIDE + key);
    if (!canCommitAccountDataOperation(token)) throw new Error('the account is being deleted');
    const before = text === null ? [] : listIn(text);
    const known = new Set(before.map((part) => JSON.stringify(part)));
    // Until its store writes again, the same is found at every start.
    const added = [...odd].filter((part) => !known.has(JSON.stringify(part)));
    if (added.length > 0) {
      unreadableNews.set(true);
      await keyValue.set(ASIDE + key, JSON.stringify([...before, ...added]));
    }
    if (found.get(key) === odd) found.delete(key);
  });
}

function listIn(text: string): unknown[] {
  const list = jsonOf(text);
  return Array.isArray(list) ? list : [list];
}

export const forgetUnreadableForAccountDeletion = (): void => found.clear();
