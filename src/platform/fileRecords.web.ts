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

let batch: { store: IDBObjectStore; done: Promise<void> } | null = null;

/**
 * Hands a change to the browser, which keeps it whole or not at all, also when the page ends right afterwards. The changes
 * of one turn of the script go together: of hundreds of small transactions a closed page would lose those still queued.
 * Should the browser have to drop a change after all (a full disk), the next one throws.
 */
export function changeRecords(change: (store: IDBObjectStore) => void): Promise<void> {
  if (!files) throw new Error('the files are not loaded yet');
  if (failure) {
    const earlier = failure;
    failure = null;
    throw new Error(`an earlier file change could not be kept: ${earlier}`);
  }
  batch ??= newBatch(files);
  change(batch.store);
  return batch.done;
}

function newBatch(files: IDBDatabase) {
  const transaction = files.transaction('files', 'readwrite');
  const done = kept(transaction);
  done.catch((error) => {
    failure = error;
  });
  queueMicrotask(() => {
    batch = null;
    transaction.commit();
  });
  return { store: transaction.objectStore('files'), done };
}

export const recordsOf = (path: string) => IDBKeyRange.bound([path], [path, []]);

/** All that lies below a directory: "0" is the character after "/". */
export const recordsBelow = (dir: string) => IDBKeyRange.bound([`${dir}/`], [`${dir}0`], false, true);
