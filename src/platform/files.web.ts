import { joined } from './bytes';
import type { Files } from './contract';
import { failableFiles } from './faults';
import { changeRecords, type FileRecord, RECORD_BYTES, readRecords, recordsBelow, recordsOf } from './fileRecords.web';
import { request } from './http';

/** A file's pieces as the database holds them, or null for a directory. */
type Entry = { pieces: Uint8Array<ArrayBuffer>[] | null; modifiedMs: number };

/** All files, by path without a closing slash. Reading needs no database; every change goes there before it shows here. */
const tree = new Map<string, Entry>();

export const files: Files = failableFiles({
  documentDir: 'file:///document/',
  cacheDir: 'file:///cache/',

  exists: (path) => tree.has(plain(path)),
  size: (path) => sizeOf(piecesOf(path)),
  makeDir(path) {
    const missing: string[] = [];
    for (let dir = plain(path); dir !== 'file://' && !isDirectory(dir); dir = parentOf(dir)) missing.unshift(dir);
    if (missing.length === 0) return;
    if (missing.some((dir) => tree.has(dir))) throw new Error(`a file is in the way of ${path}`);
    const modifiedMs = Date.now();
    const record: FileRecord = { bytes: null, modifiedMs };
    changeRecords((store) => {
      for (const dir of missing) store.put(record, [dir, 0]);
    });
    for (const dir of missing) tree.set(dir, { pieces: null, modifiedMs });
  },
  readText: (path) => new TextDecoder().decode(joined(piecesOf(path))),
  readBytes: (path) => joined(piecesOf(path)),
  writeText: (path, text) => void write(path, new TextEncoder().encode(text)),
  appendText: (path, text) => append(path, new TextEncoder().encode(text)),
  writeBytes: (path, bytes) => void write(path, bytes),
  appendBytes: append,
  delete(path) {
    const file = plain(path);
    if (!tree.get(file)?.pieces) return;
    changeRecords((store) => store.delete(recordsOf(file)));
    tree.delete(file);
  },
  deleteDir(path) {
    const dir = plain(path);
    if (!isDirectory(dir)) return;
    changeRecords((store) => {
      store.delete(recordsOf(dir));
      store.delete(recordsBelow(dir));
    });
    for (const held of [...tree.keys()]) if (held === dir || held.startsWith(`${dir}/`)) tree.delete(held);
  },

  freeBytes: async () => null,
  async list(path) {
    const dir = plain(path);
    if (!isDirectory(dir)) throw new Error(`no such directory: ${path}`);
    return [...tree]
      .filter(([held]) => parentOf(held) === dir)
      .map(([held, { pieces, modifiedMs }]) => ({ name: held.slice(dir.length + 1), kind: pieces ? 'file' : 'directory', modifiedMs }));
  },
  async info(path) {
    const entry = tree.get(plain(path));
    return { exists: entry !== undefined, size: sizeOf(entry?.pieces ?? []), modifiedMs: entry?.modifiedMs ?? 0 };
  },
  readRange: async (path, offset, length) => joined(piecesOf(path)).slice(offset, offset + length),
  async move(from, to) {
    const bytes = joined(piecesOf(from));
    if (plain(from) !== plain(to)) await write(to, bytes, plain(from));
  },
  copy: (from, to) => write(to, joined(piecesOf(from))),
  async download(url, path, options) {
    const reply = await request(url, options);
    await write(path, await reply.bytes());
    return reply;
  },
});

function plain(path: string): string {
  if (!path.startsWith('file:///')) throw new Error(`not a file's path: ${path}`);
  return path.replace(/\/+$/, '');
}

const parentOf = (path: string) => path.slice(0, path.lastIndexOf('/'));
const isDirectory = (path: string) => tree.get(path)?.pieces === null;
const sizeOf = (pieces: readonly Uint8Array[]) => pieces.reduce((sum, piece) => sum + piece.length, 0);

function piecesOf(path: string): Uint8Array<ArrayBuffer>[] {
  const pieces = tree.get(plain(path))?.pieces;
  if (!pieces) throw new Error(`no such file: ${path}`);
  return pieces;
}

/** The path as a place for a file. */
function writable(path: string): string {
  const file = plain(path);
  if (isDirectory(file) || !isDirectory(parentOf(file))) throw new Error(`cannot write a file at ${path}`);
  return file;
}

function cut(bytes: Uint8Array): Uint8Array<ArrayBuffer>[] {
  const count = Math.max(1, Math.ceil(bytes.length / RECORD_BYTES));
  return Array.from({ length: count }, (_, i) => new Uint8Array(bytes.subarray(i * RECORD_BYTES, (i + 1) * RECORD_BYTES)));
}

function put(store: IDBObjectStore, file: string, pieces: Uint8Array<ArrayBuffer>[], modifiedMs: number, firstNumber = 0): void {
  pieces.forEach((bytes, i) => {
    const record: FileRecord = { bytes, modifiedMs };
    store.put(record, [file, firstNumber + i]);
  });
}

/** Writes the whole file and, in the same step, removes the one that it replaces at another place. */
function write(path: string, bytes: Uint8Array, movedFrom?: string): Promise<void> {
  const file = writable(path);
  const entry = { pieces: cut(bytes), modifiedMs: Date.now() };
  const done = changeRecords((store) => {
    store.delete(recordsOf(file));
    put(store, file, entry.pieces, entry.modifiedMs);
    if (movedFrom) store.delete(recordsOf(movedFrom));
  });
  tree.set(file, entry);
  if (movedFrom) tree.delete(movedFrom);
  return done;
}

function append(path: string, bytes: Uint8Array): void {
  const file = writable(path);
  const held = tree.get(file)?.pieces ?? [];
  const pieces = cut(bytes);
  const modifiedMs = Date.now();
  changeRecords((store) => put(store, file, pieces, modifiedMs, held.length));
  held.push(...pieces);
  tree.set(file, { pieces: held, modifiedMs });
}

/** Reads all files from the database; to be awaited before any module that uses them is loaded. */
export async function loadFiles(): Promise<void> {
  for (const [[path], { bytes, modifiedMs }] of await readRecords()) {
    const pieces = tree.get(path)?.pieces ?? [];
    if (bytes) pieces.push(bytes);
    tree.set(path, { pieces: bytes && pieces, modifiedMs });
  }
  files.makeDir(files.documentDir);
  files.makeDir(files.cacheDir);
  for (const [path, { pieces }] of tree) {
    const needed = Math.ceil(sizeOf(pieces ?? []) / RECORD_BYTES);
    if (pieces && pieces.length > needed + 100) write(path, joined(pieces));
  }
}
