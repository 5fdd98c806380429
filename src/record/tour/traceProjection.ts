import { trackLineCoordinates } from '@/recording/track/trackSegments';
import type { TrackFix } from '@/recording/track/trackTypes';

type Place = Pick<TrackFix, 'lat' | 'lon'>;
type Point = { x: number; y: number };

export type TourTraceProjection = {
  /** One SVG path a segment. */
  paths: string[];
  /** The first and the last fix; null without fixes. */
  start: Point | null;
  end: Point | null;
};

const MAX_POINTS = 900;

/** Fits a track into a box: north up, in its true shape, centred. */
export function projectTourTrace(fixes: readonly TrackFix[], width: number, height: number, margin = 18): TourTraceProjection {
  const first = fixes[0];
  const last = fixes.at(-1);
  if (!first || !last) return { paths: [], start: null, end: null };

  const meanLat = fixes.reduce((sum, { lat }) => sum + lat, 0) / fixes.length;
  const shrink = Math.max(0.01, Math.cos((meanLat * Math.PI) / 180));
  // Counted from the first fix, a longitude also runs on across the 180th meridian.
  const eastOf = ({ lon }: Place) => (((((lon - first.lon + 540) % 360) + 360) % 360) - 180) * shrink;
  const southOf = ({ lat }: Place) => -lat;

  const x = extent(fixes, eastOf);
  const y = extent(fixes, southOf);
  const scale = Math.min((width - 2 * margin) / x.span, (height - 2 * margin) / y.span);
  const project = (place: Place): Point => ({
    x: width / 2 + (eastOf(place) - x.middle) * scale,
    y: height / 2 + (southOf(place) - y.middle) * scale,
  });

  const paths = trackLineCoordinates(fixes, MAX_POINTS).map((line) => {
    const points = line.map(([lon, lat]) => project({ lat, lon }));
    return `M${points.map((point) => `${point.x.toFixed(2)},${point.y.toFixed(2)}`).join(' L')}`;
  });
  return { paths, start: project(first), end: project(last) };
}

function extent(fixes: readonly TrackFix[], placeOf: (fix: TrackFix) => number): { middle: number; span: number } {
  let lowest = Number.POSITIVE_INFINITY;
  let highest = Number.NEGATIVE_INFINITY;
  for (const fix of fixes) {
    const value = placeOf(fix);
    lowest = Math.min(lowest, value);
    highest = Math.max(highest, value);
  }
  // A track on the spot, or along one line, still has a scale.
  return { middle: (lowest + highest) / 2, span: Math.max(1e-8, highest - lowest) };
}
