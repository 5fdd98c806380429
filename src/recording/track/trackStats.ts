import type { Place } from '@/core/geo';
import { type EleAcc, hasElevation, newEleAcc, restartEle, stepEle } from './elevation';
import { segmentTrack } from './trackPieces';
import { haversine, startsTrackSegment } from './trackSegments';
import type { TrackFix, TrackStats } from './trackTypes';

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

export function stepWay(way: WayAcc, to: TrackFix): void {
  const stepM = way.from ? haversine(way.from, to) : 0;
  if (way.from && stepM < Math.max(MIN_WAY_M, DRIFT_PER_ACCURACY * (to.accuracy ?? 0))) return;
  way.distM += stepM;
  way.from = to;
}

/** What is summed up from one fix to the next, while a tour runs and once it is finished. */
export type TrackSums = WayAcc & {
  /** Highest and lowest elevation as the device gave it. */
  topEle: number | null;
  bottomEle: number | null;
  ele: EleAcc;
};

/** Adds a fix and answers the seconds since the one before it: 0 when it begins a segment. */
export function addFix(sums: TrackSums, previous: TrackFix | null, fix: TrackFix): number {
  let stepS = 0;
  if (previous && startsTrackSegment(previous, fix)) {
    restartEle(sums.ele);
    sums.from = null;
  } else if (previous) {
    stepS = (fix.t - previous.t) / 1000;
  }
  stepWay(sums, fix);
  stepEle(sums.ele, fix.ele, stepS, fix.accuracy);
  if (hasElevation(fix)) {
    sums.topEle = Math.max(sums.topEle ?? fix.ele, fix.ele);
    sums.bottomEle = Math.min(sums.bottomEle ?? fix.ele, fix.ele);
  }
  return stepS;
}

export function computeStats(fixes: readonly TrackFix[]): Required<TrackStats> {
  const sums: TrackSums = { distM: 0, from: null, topEle: null, bottomEle: null, ele: newEleAcc() };
  let durationS = 0;
  fixes.forEach((fix, i) => {
    durationS += addFix(sums, fixes[i - 1] ?? null, fix);
  });
  const { distM, topEle, bottomEle, ele } = sums;
  return {
    distanceM: distM,
    vertM: ele.descentM,
    ascentM: ele.ascentM,
    avgSpeedKmh: durationS > 0 ? (distM / durationS) * 3.6 : 0,
    durationS,
    runCount: segmentTrack(fixes).filter((piece) => piece.type === 'run').length,
    topEle,
    bottomEle,
  };
}
