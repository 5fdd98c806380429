import { type DayLoopFix, endFromTimeline, setsOffAgain, trimFixes } from './dayLoop/dayLoop';
import type { JournalFixRow, ParsedJournal } from './journalText';
import { ACTIVITIES, type Activity, type EndReason, type TimelineEvent, type TrackFix } from './track/trackTypes';

/** What a stopped or recovered recording yields. Its journal stays until the tour is in the logbook. */
export type FinishedRecording = {
  /** The fixes before `trimAt`. */
  fixes: TrackFix[];
  startedAtMs: number;
  activity: Activity;
  path: string;
  endReason: EndReason;
  timeline: TimelineEvent[];
  /** Epoch ms from which on an automatic end cut the track. */
  trimAt: number | null;
};

export const asActivity = (activity: string): Activity => ACTIVITIES.find((known) => known === activity) ?? 'ski-tour';

export const trackFixOf = (row: JournalFixRow, startedAtMs: number): TrackFix => ({
  lon: row.lon,
  lat: row.lat,
  ...(row.alt !== null && { ele: row.alt }),
  ...(row.acc !== null && { accuracy: row.acc }),
  speed: row.speed,
  ...(row.segmentStart && { segmentStart: true }),
  t: startedAtMs + 1000 * row.t,
});

export const trackFixesOf = ({ header, fixes }: ParsedJournal): TrackFix[] => fixes.map((row) => trackFixOf(row, header.startedAtMs));

export const dayLoopFixesOf = ({ header, fixes }: ParsedJournal): DayLoopFix[] =>
  fixes.map(({ lat, lon, alt, speed, acc, t }) => ({ lat, lon, ele: alt, speedMs: speed, accM: acc, ts: header.startedAtMs + 1000 * t }));

/** The recording of a journal that nobody is recording into any more. */
export function recoveredRecording(path: string, journal: ParsedJournal): FinishedRecording {
  const { header, timeline } = journal;
  const { endReason, trimAt } = endOf(journal);
  return {
    fixes: trimFixes(trackFixesOf(journal), trimAt),
    startedAtMs: header.startedAtMs,
    activity: asActivity(header.activity),
    path,
    endReason,
    timeline,
    trimAt,
  };
}

function endOf(journal: ParsedJournal): { endReason: EndReason; trimAt: number | null } {
  if (journal.endReason !== undefined) return { endReason: journal.endReason, trimAt: journal.trimAt ?? null };
  const end = endFromTimeline(journal.timeline, journal.continuedMs);
  const wentOn = end.trimAt !== null && setsOffAgain(dayLoopFixesOf(journal), end.trimAt);
  return wentOn ? { endReason: 'recovered', trimAt: null } : end;
}
