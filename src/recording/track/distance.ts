import { haversine, type Place } from '@/core/geo';
import type { TrackFix } from './trackTypes';

/** The place of a phone drifts by some metres within a minute, also at rest: a shorter way is none. */
const MIN_WAY_M = 10;
/** Among trees or rocks it drifts farther. Much more than this would cut the corners of a skin track. */
const DRIFT_PER_ACCURACY = 0.8;

/** Metres on the way through a segment. */
export type WayAcc = {
  distM: number;
  /** The place up to which they are counted; null before a segment. */
  from: Place | null;
};

/** Counts the way to the next fix, once it is longer than mere drift. */
export function stepWay(way: WayAcc, to: TrackFix): void {
  const stepM = way.from ? haversine(way.from, to) : 0;
  if (way.from && stepM < Math.max(MIN_WAY_M, DRIFT_PER_ACCURACY * (to.accuracy ?? 0))) return;
  way.distM += stepM;
  way.from = to;
}
