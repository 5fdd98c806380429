import type { EndReason, TimelineEvent, TrackFix } from '@/recording/track/trackTypes';

// What the day loop's decisions leave of a recording.

/** The fixes without the drives that led to a tour, which nobody wants in the track. */
export function withoutDrives(fixes: readonly TrackFix[], timeline: readonly TimelineEvent[]): TrackFix[] {
  const arrivals = timeline.filter(({ kind }) => kind === 'anchor_moved');
  return fixes.filter(({ t }) => !arrivals.some(({ trimAt, ts }) => trimAt !== undefined && t >= trimAt && t < ts));
}

/** How a recording without an end line ended. An end that it was taken up again from, at `continuedMs`, no longer counts. */
export function endFromTimeline(timeline: readonly TimelineEvent[], continuedMs = 0): { endReason: EndReason; trimAt: number | null } {
  const events = timeline.filter(({ ts }) => ts > continuedMs);
  const reason = events.find(({ kind }) => kind === 'ended')?.detail;
  const autoEnd = events.filter(isLiveAutoEnd).at(-1);
  if (reason === 'auto_vehicle' || (autoEnd && !events.some(({ kind }) => kind === 'ended'))) {
    return { endReason: 'auto_vehicle', trimAt: autoEnd ? (autoEnd.trimAt ?? autoEnd.ts) : null };
  }
  return { endReason: reason === 'manual' || reason === 'limit_16h' ? reason : 'recovered', trimAt: null };
}

/** The fixes before the cut, as a list of their own. */
export const trimFixes = (fixes: readonly TrackFix[], trimAt: number | null): TrackFix[] =>
  fixes.filter(({ t }) => trimAt === null || t < trimAt);

export const isLiveAutoEnd = ({ kind, undone }: TimelineEvent): boolean => kind === 'auto_end' && !undone;
