import { files } from '@/platform/files';
import { type JournalHeader, type JournalRow, type ParsedJournal, parseJournalText } from './journalText';

// While a tour is recorded, everything about it is written to a journal at once, so that a crash or a kill costs nothing.
// A journal is deleted when its tour is in the logbook: every file found here is a running or an unfinished recording.

const TOURS = 'tours';
const TOURS_DIR = `${files.documentDir}${TOURS}`;

/** The journal that is written to at present. */
let livePath: string | null = null;
/** Lines that the phone had no room for, by the journal's name. A killed app loses them. */
const unwritten = new Map<string, string[]>();
/**
 * Few at a time: what a nearly full phone takes of a write before it fails is written again with the next one, and a tour may
 * go on for hours without room.
 */
const LINES_A_WRITE = 50;

export const journalName = (path: string): string => path.slice(path.lastIndexOf('/') + 1);
export const journalPath = (name: string): string => `${TOURS_DIR}/${name}`;

/** False while a part of the journal is only in memory. */
export const isWritten = (path: string): boolean => !unwritten.has(journalName(path));

/** Creates the journal of a new recording and answers its path. */
export function openJournal(header: JournalHeader): string {
  const path = journalPath(`active-${header.id}.jsonl`);
  files.makeDir(TOURS_DIR);
  try {
    files.writeText(path, `${JSON.stringify(header)}\n`);
  } catch (error) {
    // A full phone still makes the file, which would be listed as a damaged recording.
    finalizeAndDelete(path);
    throw error;
  }
  livePath = path;
  return path;
}

export function resumeJournal(path: string): void {
  livePath = path;
}

export function releaseJournal(path: string | null): void {
  if (path && livePath && journalName(path) === journalName(livePath)) livePath = null;
}

/** Never fails, so that no tour ends for want of room: what cannot be written goes out with the next write. */
export function appendToJournal(rows: readonly JournalRow[]): void {
  if (!livePath) return;
  const lines = unwrittenOf(livePath);
  for (const row of rows) lines.push(JSON.stringify(row));
  if (lines.length > 0) unwritten.set(journalName(livePath), lines);
  writeWaiting();
}

const unwrittenOf = (path: string): string[] => unwritten.get(journalName(path)) ?? [];

/** Also the rest of an earlier tour, which may wait for its user longer than the app lives. */
function writeWaiting(): void {
  for (const [name, lines] of unwritten) {
    const path = journalPath(name);
    try {
      // Without its header a journal is worth nothing: one that is gone is not begun anew.
      if (!files.exists(path)) continue;
      while (lines.length > 0) {
        // The line feed in front keeps a line that was cut short apart from what follows.
        files.appendText(path, `\n${lines.slice(0, LINES_A_WRITE).join('\n')}\n`);
        lines.splice(0, LINES_A_WRITE);
      }
      unwritten.delete(name);
    } catch {
      // The next write is another chance.
    }
  }
}

/** The whole journal, also what is only in memory. There may be room for that by now. */
export function readJournalText(path: string): string {
  writeWaiting();
  return [files.readText(path), ...unwrittenOf(path)].join('\n');
}

/** Null when the journal is missing, cannot be read or has no valid header. */
export function readJournal(path: string): ParsedJournal | null {
  try {
    return files.exists(path) ? parseJournalText(readJournalText(path)) : null;
  } catch {
    return null;
  }
}

/** Drops the journal of a recording that never began. */
export function finalizeAndDelete(path: string): void {
  if (path === livePath) livePath = null;
  unwritten.delete(journalName(path));
  try {
    files.delete(path);
  } catch {
    // It shows up among the unfinished recordings, where it can be discarded.
  }
}

export async function journalNames(): Promise<string[]> {
  let entries: { name: string }[];
  try {
    entries = await files.list(TOURS_DIR);
  } catch (error) {
    const beside = await files.list(files.documentDir);
    if (beside.some(({ name }) => name === TOURS)) throw error;
    return [];
  }
  return entries.map(({ name }) => name).filter((name) => name.startsWith('active-') && name.endsWith('.jsonl'));
}

/** Deletes a journal and makes sure that it is gone; one that is gone already is no failure. */
export async function deleteJournal(path: string): Promise<void> {
  const name = journalName(path);
  if (livePath && name === journalName(livePath)) throw new Error('Cannot delete the live recording journal');
  let failure: unknown = null;
  try {
    files.delete(path);
  } catch (error) {
    failure = error;
  }
  const names = await journalNames().catch((error) => {
    throw failure ?? error;
  });
  if (names.includes(name)) throw failure ?? new Error('Recording journal is still on this device');
  unwritten.delete(name);
}

export function deleteAllJournalsForAccountDeletion(): void {
  livePath = null;
  unwritten.clear();
  files.deleteDir(TOURS_DIR);
}
