import type { TrackFix } from './trackTypes';

/** The longest step inside one segment. */
export const TRACK_GAP_MS = 120_000;

/** Distance, time, ascent and descent are only counted between two fixes that no break separates. */
export const startsTrackSegment = (previous: TrackFix, fix: TrackFix): boolean =>
  fix.segmentStart === true || fix.t <= previous.t || fix.t - previous.t > TRACK_GAP_MS;

export function splitTrackSegments(fixes: readonly TrackFix[]): TrackFix[][] {
  const segments: TrackFix[][] = [];
  let from = 0;
  for (let i = 1; i <= fixes.length; i++) {
    const fix = fixes[i];
    if (fix && !startsTrackSegment(fixes[i - 1]!, fix)) continue;
    segments.push(fixes.slice(from, i));
    from = i;
  }
  return segments;
}

/** The lines to draw, as lists of [lon, lat]: about `limit` points in all, every segment with both of its ends. */
export function trackLineCoordinates(fixes: readonly TrackFix[], limit = 2000): [lon: number, lat: number][][] {
  const stride = Math.max(1, Math.ceil(fixes.length / Math.max(2, limit)));
  return splitTrackSegments(fixes)
    .filter((segment) => segment.length > 1)
    .map((segment) => segment.filter((_, i) => i % stride === 0 || i === segment.length - 1).map(({ lon, lat }) => [lon, lat]));
}
