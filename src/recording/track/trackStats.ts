import { stepWay, type WayAcc } from './distance';
import { type EleAcc, hasElevation, newEleAcc, restartEle, stepEle } from './elevation';
import { segmentTrack } from './trackPieces';
import { startsTrackSegment } from './trackSegments';
import type { TrackFix, TrackStats } from './trackTypes';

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
