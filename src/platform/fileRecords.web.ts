import { database, kept, resultOf } from './database.web';

/** A stretch of a file's bytes, or null for a directory. Its key is the path and the stretch's number. */
export type FileRecord = { bytes: Uint8Array<ArrayBuffer> | null; modifiedMs: number };
export type RecordKey = [path: string, number: number];

/**
 * The browser sends a small value along with the request to store it. A larger one it fetches later, and would never get
 * it from a page that was closed meanwhile.
 */
export const RECORD_BYTES = 32 * 1024;

let files: IDBDatabase | null = null;
let failure: unknown = null;

export async function readRecords(): Promise<[RecordKey, FileRecord][]> {
  files = await database();
  const store = files.transaction('files').objectStore('files');
  const [keys, records] = await Promise.all([resultOf(store.getAllKeys()), resultOf<FileRecord[]>(store.getAll())]);
  return keys.map((key, i) => [key as RecordKey, records[i] as FileRecord]);
}

/**
 * Hands a change to the browser before it returns: from then on it survives the end of the page, whole or not at all.
 * Should the browser have to drop a change after all (a full disk), the next one throws.
 */
export function changeRecords(change: (store: IDBObjectStore) => void): Promise<void> {
  if (!files) throw new Error('the files are not loaded yet');
  if (failure) {
    const earlier = failure;
    failure = null;
    throw new Error(`an earlier file change could not be kept: ${earlier}`);
  }
  const transaction = files.transaction('files', 'readwrite');
  change(transaction.objectStore('files'));
  transaction.commit();
  const done = kept(transaction);
  done.catch((error) => {
    failure = error;
  });
  return done;
}

export const recordsOf = (path: string) => IDBKeyRange.bound([path], [path, []]);

/** All that lies below a directory: "0" is the character after "/". */
export const recordsBelow = (dir: string) => IDBKeyRange.bound([`${dir}/`], [`${dir}0`], false, true);
