import { endFromTimeline, trimFixes } from './dayLoop/tourOfTimeline';
import type { ParsedJournal } from './journal/journalText';
import { trackFixesOf } from './positionForms';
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

const endOf = ({ endReason, trimAt = null, timeline, continuedMs }: ParsedJournal): { endReason: EndReason; trimAt: number | null } =>
  endReason === undefined ? endFromTimeline(timeline, continuedMs) : { endReason, trimAt };
