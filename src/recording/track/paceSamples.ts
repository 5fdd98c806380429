import { haversine } from '@/core/geo';
import { roundHalfUp } from '@/core/numbers';
import { stepWay, type WayAcc } from './distance';
import { newEleAcc, stepEle } from './elevation';
import { segmentTrack } from './trackPieces';
import type { Track } from './trackTypes';

/** Who goes up faster than this over the ground sits in a lift or in a car. */
const RIDE_MS = 2.2;

/** What one tour says about its owner's climbing, in whole units; all 0 when nothing in it was a climb. */
export type PaceSample = {
  id: string;
  /** Epoch ms. */
  endedAt: number;
  ascentM: number;
  climbDistM: number;
  climbS: number;
};

/** Null for a track too short to say anything. */
export function sampleFromTrack({ id, endedAt, fixes }: Pick<Track, 'id' | 'endedAt' | 'fixes'>): PaceSample | null {
  if (fixes.length < 3) return null;
  // One filter for the whole track, so that a climb goes on counting after a rest.
  const climb = newEleAcc();
  const way: WayAcc = { distM: 0, from: null };
  let seconds = 0;
  for (const piece of segmentTrack(fixes)) {
    const [start, end] = [fixes[piece.from]!, fixes[piece.to]!];
    if (piece.type !== 'lift' || haversine(start, end) > (RIDE_MS * (end.t - start.t)) / 1000) continue;
    way.from = start;
    for (let i = piece.from + 1; i <= piece.to; i++) {
      const fix = fixes[i]!;
      const stepS = (fix.t - fixes[i - 1]!.t) / 1000;
      seconds += stepS;
      stepWay(way, fix);
      stepEle(climb, fix.ele, stepS, fix.accuracy);
    }
  }
  const climbed = seconds > 0 && climb.ascentM > 0;
  return {
    id,
    endedAt,
    ascentM: climbed ? roundHalfUp(climb.ascentM) : 0,
    climbDistM: climbed ? roundHalfUp(way.distM) : 0,
    climbS: climbed ? roundHalfUp(seconds) : 0,
  };
}

export const samplesFromTracks = (tracks: readonly Track[]): PaceSample[] => tracks.flatMap((track) => sampleFromTrack(track) ?? []);
