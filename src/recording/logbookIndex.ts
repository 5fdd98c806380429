import { roundHalfUp } from '@/core/numbers';
import { hasElevation } from './elevation';
import { type ExploredCell, snapCells } from './exploredCells';
import { type PaceSample, sampleFromTrack } from './paceSamples';
import { splitTrackSegments } from './trackSegments';
import type { Track, TrackFix } from './trackTypes';

/** Raised when a summary's form changes: an index of another version counts as absent and is made anew from the tours. */
const INDEX_VERSION = 1;
/** As many as a card's sparkline draws. */
const PROFILE_POINTS = 80;

/** A tour without its fixes, and what lists, pace and explored map need of them. */
export type TourSummary = Omit<Track, 'fixes'> & {
  /** Elevations in whole metres, evenly over the tour; null where none is known and between two segments. */
  profile: (number | null)[];
  pace: PaceSample | null;
  cells: ExploredCell[];
};

/** Summaries by tour id, the last saved first; null for a tour whose record cannot be used. */
export type LogbookIndex = Map<string, TourSummary | null>;

export const summarise = (track: Track): TourSummary => {
  const { fixes, ...rest } = track;
  return { ...rest, profile: elevationProfile(fixes), pace: sampleFromTrack(track), cells: snapCells(fixes) };
};

export function parseIndex(text: string | null): LogbookIndex {
  try {
    const { v, tours } = JSON.parse(text ?? '{}');
    return new Map(v === INDEX_VERSION ? tours : []);
  } catch {
    return new Map();
  }
}

export const indexText = (index: LogbookIndex): string => JSON.stringify({ v: INDEX_VERSION, tours: [...index] });

/** By turns the highest and the lowest elevation of a stretch, so that summits and cols survive the thinning. */
export function elevationProfile(fixes: readonly TrackFix[]): (number | null)[] {
  const stride = Math.ceil(fixes.length / PROFILE_POINTS);
  const profile: (number | null)[] = [];
  for (const segment of splitTrackSegments(fixes)) {
    if (profile.length > 0) profile.push(null);
    for (let from = 0; from < segment.length; from += stride) {
      const elevations = segment.slice(from, from + stride).flatMap((fix) => (hasElevation(fix) ? fix.ele : []));
      const pick = (from / stride) % 2 === 0 ? Math.max : Math.min;
      profile.push(elevations.length > 0 ? roundHalfUp(pick(...elevations)) : null);
    }
  }
  return profile;
}
