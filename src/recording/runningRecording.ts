import { beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import type { PhoneLocation } from '@/platform/location';
import type { DayEnd, DayLoopSeeds } from './dayLoop/dayLoopBridge';
import { dayLoopEnabled } from './dayLoop/dayLoopPrefs';
import { readActiveMarker } from './journal/activeMarker';
import { readJournal } from './journal/journal';
import type { ParsedJournal } from './journal/journalText';
import { isOverdue, RecordingSession } from './recordingSession';
import type { EndReason } from './track/trackTypes';

let session: RecordingSession | null = null;
/** It is certain that no recording runs: locations do not look for one. */
let over = false;

export const runningSession = (): RecordingSession | null => session;
export const activeSessionPath = (): string | null => session?.path ?? null;
export const isRecordingOver = (): boolean => over;

/** Opens the recording of a journal; one that is open already knows more than its journal. */
export function startSession(path: string, journal: ParsedJournal, seeds: DayLoopSeeds | null = null): RecordingSession {
  if (session?.path === path) return session;
  session?.drop();
  over = false;
  session = new RecordingSession(path, journal, seeds);
  return session;
}

/** Ends the running recording; its journal waits to be saved. */
export function closeSession(reason: EndReason): DayEnd | null {
  const end = session?.close(reason) ?? null;
  endSession();
  return end;
}

/** Lets go of the running recording, whose journal stays without an end. */
export function endSession(): void {
  session?.drop();
  session = null;
  over = true;
}

/** Goes on with the recording that an earlier run of the app left running. */
async function reopen(): Promise<void> {
  const token = beginAccountDataOperation();
  const [marker] = await Promise.all([readActiveMarker(), dayLoopEnabled.load()]);
  if (session || over || !canCommitAccountDataOperation(token)) return;
  const journal = marker && readJournal(marker.path);
  if (!marker || journal?.endReason !== undefined) over = true;
  else if (journal) startSession(marker.path, journal);
}

/** No screen has ended it in time: it waits among the unfinished ones, with the end that its day loop saw. */
function endOverdueRecording(): void {
  if (session && !session.follower && isOverdue(session)) closeSession('limit_16h');
}

/** Takes a batch of locations into the recording. Apart from re-opening it, this runs without a wait. */
export async function ingestFixes(batch: readonly PhoneLocation[]): Promise<void> {
  const token = beginAccountDataOperation();
  if (token === null) return;
  if (!session && !over) await reopen();
  if (!canCommitAccountDataOperation(token)) return;
  endOverdueRecording();
  session?.take(batch);
}
