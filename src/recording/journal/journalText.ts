import { isPlace } from '@/core/geo';
import { finite } from '@/core/numbers';
import { END_REASONS, type EndReason, TIMELINE_KINDS, type TimelineEvent } from '../track/trackTypes';

// The journal's format: one JSON object a line, the header first. Whatever a crash cut short stays a line of its own.

export type JournalHeader = {
  v: 1;
  kind: 'header';
  id: string;
  activity: string;
  /** ISO 8601, UTC. */
  startedAt: string;
  startedAtMs: number;
};

export type JournalFixRow = {
  kind: 'fix';
  /** Present only on a fix that starts a new segment. */
  segmentStart?: true;
  /** Seconds since the recording's start. */
  t: number;
  lat: number;
  lon: number;
  alt: number | null;
  speed: number | null;
  heading: number | null;
  acc: number | null;
};

export type JournalStateRow = {
  kind: 'state';
  paused: boolean;
  atMs: number;
  /** Present only on a pause of the day loop. */
  auto?: true;
};
export type JournalTimelineRow = { kind: 'timeline'; ev: TimelineEvent };
export type JournalEndRow = { kind: 'end'; endReason: EndReason; trimAt: number | null; atMs: number };
export type JournalRow = JournalFixRow | JournalStateRow | JournalTimelineRow | JournalEndRow;

/** The day loop's pause ends by itself when the user walks off. */
export type PausedBy = 'user' | 'dayLoop';

/** One pause; `endMs` is null while it lasts. */
export type PauseWindow = { startMs: number; endMs: number | null };

/** Where a recording pauses and its segments begin: followed while it runs, and again when its journal is read. */
export type Breaks = {
  /** Null while it records. */
  pausedBy: PausedBy | null;
  /** Time of the last resume; 0 when there was none, and after damage. */
  resumedAtMs: number;
  /** The next fix at or after `resumedAtMs` starts a new segment. */
  segmentPending: boolean;
  pauses: PauseWindow[];
};

export type ParsedJournal = Breaks & {
  header: JournalHeader;
  fixes: JournalFixRow[];
  timeline: TimelineEvent[];
  /** When the user last went on with it after it had ended; 0 when that never happened. */
  continuedMs: number;
  /** How the recording was stopped; both absent while it was not, or was taken up again afterwards. */
  endReason?: EndReason;
  trimAt?: number | null;
};

/** Whether a fix of this time belongs to the recording: newer than the last one and outside every pause. */
export const capturesTimestamp = (pauses: readonly PauseWindow[], atMs: number, lastAcceptedAtMs: number): boolean =>
  Number.isFinite(atMs) &&
  atMs > lastAcceptedAtMs &&
  !pauses.some(({ startMs, endMs }) => atMs >= startMs && (endMs === null || atMs < endMs));

/** Whether a pause ended between the two times. */
export const crossedPause = (pauses: readonly PauseWindow[], fromMs: number, toMs: number): boolean =>
  pauses.some(({ endMs }) => endMs !== null && endMs > fromMs && endMs <= toMs);

export function pauseOrResume(breaks: Breaks, pausedBy: PausedBy | null, atMs: number): void {
  breaks.pausedBy = pausedBy;
  const pause = breaks.pauses.at(-1);
  const lasts = pause?.endMs === null;
  if (pausedBy) {
    // Also a pause may have been written twice: a window that nobody closes would shut out the rest of the tour.
    if (!lasts) breaks.pauses.push({ startMs: atMs, endMs: null });
    return;
  }
  if (lasts) pause.endMs = atMs;
  breaks.resumedAtMs = atMs;
  breaks.segmentPending = true;
}

/** Whether a fix starts a segment. To be asked once of each fix, in their order: the first one after a resume is told from the next. */
export function startsSegment(breaks: Breaks, lastMs: number, atMs: number): boolean {
  const resumes = breaks.segmentPending && atMs >= breaks.resumedAtMs;
  if (resumes) breaks.segmentPending = false;
  return resumes || crossedPause(breaks.pauses, lastMs, atMs);
}

/** Rebuilds a recording from its journal. A damaged line costs only itself; without a valid header there is nothing to date. */
export function parseJournalText(text: string): ParsedJournal | null {
  let journal: ParsedJournal | null = null;
  for (const line of text.split('\n')) {
    if (line === '') continue;
    const row = parseLine(line);
    if (!journal) {
      if (row?.kind !== 'header') continue;
      if (!isHeader(row)) return null;
      journal = newJournal(row);
    } else if (!row || !take(journal, row)) {
      journal.segmentPending = true;
      journal.resumedAtMs = 0;
    }
  }
  return journal;
}

type Line = Record<string, unknown>;

/** Null for a line that a crash cut short. */
function parseLine(line: string): Line | null {
  try {
    return Object(JSON.parse(line));
  } catch {
    return null;
  }
}

const isHeader = (row: Line): row is Line & JournalHeader =>
  typeof row.id === 'string' && row.id !== '' && typeof row.activity === 'string' && (finite(row.startedAtMs) ?? 0) > 0;

/** The journal of a recording that has just begun. */
export const newJournal = (header: JournalHeader): ParsedJournal => ({
  header,
  fixes: [],
  pausedBy: null,
  resumedAtMs: 0,
  segmentPending: false,
  pauses: [],
  timeline: [],
  continuedMs: 0,
});

/** Adds one line to the journal; false when it is damaged. */
function take(journal: ParsedJournal, row: Line): boolean {
  switch (row.kind) {
    case 'fix':
      return takeFix(journal, row as JournalFixRow);
    case 'state':
      return takeState(journal, row as JournalStateRow);
    case 'timeline':
      return takeEvent(journal, row.ev as TimelineEvent | undefined);
    case 'end':
      if (!END_REASONS.includes(row.endReason as EndReason)) return false;
      journal.endReason = row.endReason as EndReason;
      journal.trimAt = finite(row.trimAt);
      return true;
    default:
      return true;
  }
}

function takeFix(journal: ParsedJournal, row: JournalFixRow): boolean {
  if (!isPlace(row)) return false;
  const last = journal.fixes.at(-1);
  // A batch that was written twice, after its first writing broke off, comes again with the same times.
  if (finite(row.t) === null || row.t < 0 || (last && row.t <= last.t)) return true;

  const { startedAtMs } = journal.header;
  const atMs = startedAtMs + 1000 * row.t;
  const lastMs = last ? startedAtMs + 1000 * last.t : 0;
  if (startsSegment(journal, lastMs, atMs)) row.segmentStart = true;
  journal.fixes.push(row);
  return true;
}

function takeState(journal: ParsedJournal, { paused, atMs, auto }: JournalStateRow): boolean {
  if (typeof paused !== 'boolean' || finite(atMs) === null) return false;
  pauseOrResume(journal, paused ? (auto ? 'dayLoop' : 'user') : null, atMs);
  if (paused) return true;
  if (journal.endReason !== undefined) journal.continuedMs = atMs;
  delete journal.endReason;
  delete journal.trimAt;
  return true;
}

function takeEvent({ timeline }: ParsedJournal, event: TimelineEvent | undefined): boolean {
  if (!TIMELINE_KINDS.includes(event?.kind as TimelineEvent['kind']) || finite(event?.ts) === null) return false;
  const copy = { ...(event as TimelineEvent) };
  const known = timeline.findIndex(({ ts, kind }) => ts === copy.ts && kind === copy.kind);
  if (known < 0) timeline.push(copy);
  else timeline[known] = copy;
  return true;
}
