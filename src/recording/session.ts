import { accountDataWritesAllowed, beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { isPlace } from '@/core/geo';
import { finite } from '@/core/numbers';
import type { PhoneLocation } from '@/platform/location';
import type { Undo } from '@/platform/undo';
import { readActiveMarker } from './activeMarker';
import { attempt, broadcast } from './broadcast';
import { appendFixes, appendJournalState, readJournal, releaseJournal, resumeJournal } from './journal';
import { type Breaks, capturesTimestamp, type JournalFixRow, type ParsedJournal, pauseOrResume, startsSegment } from './journalText';
import { type LiveFix, lastFix, publishFix, setRecordingActive } from './position/fixBus';

/** No recording lasts longer than 16 hours. */
export const RECORDING_LIMIT_S = 57_600;

/** Less accurate locations are not recorded. */
const MAX_ACCURACY_M = 50;

/** The running recording. It lives outside every screen: the system may start the app only to deliver locations. */
type RecordingSession = Breaks & {
  startedAtMs: number;
  path: string;
  lastAcceptedAtMs: number;
  /** Accepted fixes that the journal does not hold yet: writing them failed and is tried again with the next batch. */
  unwritten: JournalFixRow[];
};

type Sink = (row: JournalFixRow) => void;

let session: RecordingSession | null = null;
/** The recording was brought to its end in this run of the app: later locations do not open it again. */
let ended = false;
let sink: Sink | null = null;
let claimed = false;
let writeFailed = false;
const writeState = broadcast<boolean>();

function setWriteFailed(failed: boolean): void {
  if (failed === writeFailed) return;
  writeFailed = failed;
  writeState.send(failed);
}

export const hasSession = (): boolean => session !== null;
export const activeSessionPath = (): string | null => session?.path ?? null;

/** Opens the recording of a journal; `journal` spares reading it again. */
export function startSession(
  { startedAtMs, path }: { startedAtMs: number; path: string },
  journal: ParsedJournal | null = readJournal(path),
): void {
  if (!accountDataWritesAllowed()) return;
  ended = false;
  resumeJournal(path);
  // A session that is open already knows more than its journal.
  if (session?.path === path) return;

  setWriteFailed(false);
  const last = journal?.fixes.at(-1);
  session = {
    startedAtMs,
    path,
    paused: journal?.paused ?? false,
    pauses: journal?.pauses ?? [],
    // Nobody knows what happened since the last fix: a recording that is taken up again goes on in a new segment.
    resumedAtMs: last ? 0 : (journal?.resumedAtMs ?? 0),
    segmentPending: last ? true : (journal?.segmentPending ?? false),
    lastAcceptedAtMs: last ? startedAtMs + 1000 * last.t : startedAtMs - 1,
    unwritten: [],
  };
}

export function endSession(): void {
  releaseJournal(activeSessionPath());
  session = null;
  ended = true;
  setWriteFailed(false);
  setRecordingActive(false);
}

/** Journals a pause or a resume; when that fails, nothing has changed. `auto`: the day loop pauses. */
export function setSessionPaused(paused: boolean, atMs = Date.now(), auto = false): void {
  if (!session) throw new Error('No active recording');
  appendJournalState({ kind: 'state', paused, atMs, ...(auto && { auto }) });
  pauseOrResume(session, paused, atMs);
}

const isOver = ({ startedAtMs }: { startedAtMs: number }): boolean => Date.now() - startedAtMs > RECORDING_LIMIT_S * 1000;

/** Lets go of a recording that no screen has ended in time: it waits among the unfinished ones. */
export function dropForgotten(): boolean {
  if (!session || sink || !isOver(session)) return false;
  endSession();
  return true;
}

/** Goes on with the recording that an earlier run of the app left running. */
async function reopen(): Promise<void> {
  const token = beginAccountDataOperation();
  const marker = await readActiveMarker();
  if (!marker || session || ended || !canCommitAccountDataOperation(token)) return;
  // A dead recording stays closed: the locations may be meant for a party, and belong to another day.
  if (isOver(marker)) return;
  const journal = readJournal(marker.path);
  if (!journal) return;
  if (journal.endReason !== undefined) {
    ended = true;
    return;
  }
  startSession(marker, journal);
  setRecordingActive(true);
  if (journal.autoPaused) goOnUnwatched();
}

/** The day loop that would end its own pause is gone with the screen: better too long a track than a lost second tour. */
export function goOnUnwatched(): void {
  try {
    setSessionPaused(false);
  } catch {
    // The next batch opens the recording again, and tries again.
    session = null;
  }
}

/** Takes a batch of locations into the recording, oldest first. Apart from re-opening it, this runs without a wait. */
export async function ingestFixes(batch: readonly PhoneLocation[]): Promise<void> {
  const token = beginAccountDataOperation();
  if (token === null) return;
  if (!session && !ended) await reopen();
  if (!session || !canCommitAccountDataOperation(token)) return;

  const open = session;
  if (open.paused) publishNewest(batch);
  if (batch.length > 1) console.log(`[pipeline] batch n=${batch.length}`);
  open.unwritten.push(...accept(open, batch));
  if (!writeDown(open)) publishNewest(batch);
}

/** The recording is about to end: what cannot be journaled even now is at least handed on. */
export function writeDownLateFixes(): void {
  if (session && !writeDown(session)) handOn(session);
}

function accept(open: RecordingSession, batch: readonly PhoneLocation[]): JournalFixRow[] {
  const rows: JournalFixRow[] = [];
  for (const { coords, timestamp } of batch.filter(isUsable).sort((a, b) => a.timestamp - b.timestamp)) {
    const { startedAtMs, pauses, lastAcceptedAtMs } = open;
    if (timestamp < startedAtMs || !capturesTimestamp(pauses, timestamp, lastAcceptedAtMs)) continue;

    const speed = finite(coords.speed);
    rows.push({
      kind: 'fix',
      ...(startsSegment(open, lastAcceptedAtMs, timestamp) && { segmentStart: true }),
      t: (timestamp - startedAtMs) / 1000,
      lat: coords.latitude,
      lon: coords.longitude,
      alt: finite(coords.altitude),
      speed: speed === null ? null : Math.max(speed, 0),
      heading: finite(coords.heading),
      acc: finite(coords.accuracy),
    });
    open.lastAcceptedAtMs = timestamp;
  }
  return rows;
}

const isUsable = ({ coords, timestamp }: PhoneLocation) =>
  Number.isFinite(timestamp) && isPlace({ lat: coords.latitude, lon: coords.longitude }) && !((coords.accuracy ?? 0) > MAX_ACCURACY_M);

/** Journals the accepted fixes in one write, and only then hands them on. */
function writeDown(open: RecordingSession): boolean {
  if (open.unwritten.length === 0) return true;
  try {
    appendFixes(open.unwritten);
  } catch {
    setWriteFailed(true);
    return false;
  }
  setWriteFailed(false);
  handOn(open);
  return true;
}

function handOn(open: RecordingSession): void {
  const rows = open.unwritten;
  open.unwritten = [];
  for (const row of rows) {
    const ts = open.startedAtMs + 1000 * row.t;
    const { lat, lon, alt, acc, speed, heading } = row;
    if (ts >= (lastFix()?.ts ?? 0)) publishFix({ lat, lon, alt, accuracyM: acc, speedMs: speed, heading, ts });
    attempt(() => sink?.(row));
  }
}

/** Shows where the user is when nothing can be journaled: during a pause, or while the storage is full. */
function publishNewest(batch: readonly PhoneLocation[]): void {
  let newest: PhoneLocation | null = null;
  for (const location of batch) {
    const accuracy = finite(location.coords.accuracy);
    if (accuracy === null || accuracy < 0 || !isUsable(location)) continue;
    if (!newest || location.timestamp > newest.timestamp) newest = location;
  }
  if (newest) publishFix(liveFixOf(newest));
}

export function liveFixOf({ coords, timestamp }: PhoneLocation): LiveFix {
  const speedMs = finite(coords.speed);
  return {
    lat: coords.latitude,
    lon: coords.longitude,
    alt: finite(coords.altitude),
    accuracyM: finite(coords.accuracy),
    speedMs: speedMs !== null && speedMs >= 0 ? speedMs : null,
    heading: finite(coords.heading),
    ts: timestamp,
  };
}

/** The one receiver of journaled fixes: whoever keeps the live track. A later registration replaces it. */
export function registerSink(receiver: Sink): Undo {
  if (!accountDataWritesAllowed()) return () => {};
  sink = receiver;
  return () => {
    if (sink === receiver) sink = null;
  };
}

/** Only one mounted controller may take over a running recording. */
export function claimUiSession(): boolean {
  if (claimed) return false;
  claimed = true;
  return true;
}

export function releaseUiSession(): void {
  claimed = false;
}

/** Tells whether the last write of fixes failed, at once and at every change. */
export function subscribeRecordingWriteState(listener: (failed: boolean) => void): Undo {
  attempt(() => listener(writeFailed));
  return writeState.subscribe(listener);
}

export function resetPipelineForAccountDeletion(): void {
  endSession();
  sink = null;
  claimed = false;
}
