import { type Movement, segmentTrack } from '@/recording/track/trackPieces';
import type { TrackFix } from '@/recording/track/trackTypes';

/** How much of a tour was spent climbing, skiing and standing, in seconds. */
export type TimeSplit = { skinS: number; skiS: number; restS: number };

const PART: Record<Movement, keyof TimeSplit> = { lift: 'skinS', run: 'skiS', pause: 'restS' };

/** An estimate from the movement alone. Breaks of the recording count nowhere. */
export function timeSplit(fixes: readonly TrackFix[]): TimeSplit {
  const split: TimeSplit = { skinS: 0, skiS: 0, restS: 0 };
  for (const { type, from, to } of segmentTrack(fixes)) split[PART[type]] += (fixes[to]!.t - fixes[from]!.t) / 1000;
  return split;
}
