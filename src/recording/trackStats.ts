import { hasElevation, newEleAcc, restartEle, stepEle } from './elevation';
import { segmentTrack } from './trackPieces';
import { haversine, startsTrackSegment } from './trackSegments';
import type { TrackFix, TrackStats } from './trackTypes';

export function computeStats(fixes: readonly TrackFix[]): Required<TrackStats> {
  const climb = newEleAcc();
  let distanceM = 0;
  let durationS = 0;
  let topEle: number | null = null;
  let bottomEle: number | null = null;

  fixes.forEach((fix, i) => {
    if (hasElevation(fix)) {
      topEle = Math.max(topEle ?? fix.ele, fix.ele);
      bottomEle = Math.min(bottomEle ?? fix.ele, fix.ele);
    }
    const previous = fixes[i - 1];
    let stepS = 0;
    if (previous && startsTrackSegment(previous, fix)) {
      restartEle(climb);
    } else if (previous) {
      stepS = (fix.t - previous.t) / 1000;
      distanceM += haversine(previous, fix);
      durationS += stepS;
    }
    stepEle(climb, fix.ele, stepS);
  });

  return {
    distanceM,
    vertM: climb.descentM,
    ascentM: climb.ascentM,
    avgSpeedKmh: durationS > 0 ? (distanceM / durationS) * 3.6 : 0,
    durationS,
    runCount: segmentTrack(fixes).filter((piece) => piece.type === 'run').length,
    topEle,
    bottomEle,
  };
}
