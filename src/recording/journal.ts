import { files } from '@/platform/files';
import {
  type JournalEndRow,
  type JournalFixRow,
  type JournalHeader,
  type JournalStateRow,
  type JournalTimelineRow,
  type ParsedJournal,
  parseJournalText,
} from './journalText';

// While a tour is recorded, everything about it is written to a journal at once, so that a crash or a kill costs nothing.
// A journal is deleted when its tour is in the logbook: every file found here is a running or an unfinished recording.

const TOURS = 'tours';
const TOURS_DIR = `${files.documentDir}${TOURS}`;

/** The journal that is written to at present. */
let livePath: string | null = null;
/** Timeline lines that could not be written; they go out with the next write. */
let lateLines: string[] = [];

function setLive(path: string | null): void {
  if (path !== livePath) lateLines = [];
  livePath = path;
}

export const journalName = (path: string): string => path.slice(path.lastIndexOf('/') + 1);
export const journalPath = (name: string): string => `${TOURS_DIR}/${name}`;

/** Creates the journal of a new recording and answers its path. */
export function openJournal(header: JournalHeader): string {
  const path = journalPath(`active-${header.id}.jsonl`);
  files.makeDir(TOURS_DIR);
  files.writeText(path, `${JSON.stringify(header)}\n`);
  setLive(path);
  return path;
}

export const resumeJournal = (path: string): void => setLive(path);

export function releaseJournal(path: string | null): void {
  if (path && livePath && journalName(path) === journalName(livePath)) setLive(null);
}

/** The line feed in front keeps a line that a crash cut short apart from what follows. */
function append(rows: readonly object[]): void {
  if (!livePath) throw new Error('No active recording journal');
  if (!files.exists(livePath)) throw new Error('Recording journal is missing');
  files.appendText(livePath, `\n${[...lateLines, ...rows.map((row) => JSON.stringify(row))].join('\n')}\n`);
  lateLines = [];
}

export function appendFixes(rows: readonly JournalFixRow[]): void {
  if (rows.length > 0) append(rows);
}

export const appendJournalState = (row: JournalStateRow): void => append([row]);

/** Never fails: the recording goes on without the line, which is written later if it can be. */
export function appendJournalTimeline(row: JournalTimelineRow | JournalEndRow): void {
  try {
    append([row]);
  } catch {
    if (livePath) lateLines.push(JSON.stringify(row));
  }
}

/** Null when the journal is missing, cannot be read or has no valid header. */
export function readJournal(path: string): ParsedJournal | null {
  try {
    return files.exists(path) ? parseJournalText(files.readText(path)) : null;
  } catch {
    return null;
  }
}

/** Drops the journal of a recording that never began. */
export function finalizeAndDelete(path: string): void {
  if (path === livePath) setLive(null);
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
}

export function deleteAllJournalsForAccountDeletion(): void {
  setLive(null);
  files.deleteDir(TOURS_DIR);
}
