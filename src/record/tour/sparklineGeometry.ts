import { hasElevation } from '@/recording/track/elevation';
import { splitTrackSegments } from '@/recording/track/trackSegments';
import type { TrackFix } from '@/recording/track/trackTypes';

/** Values in even steps; null where none is known. */
export type Series = readonly (number | null)[];

/** One unbroken stretch of a series as SVG paths: its line, and the same closed down to the bottom edge. */
export type SparkPath = { line: string; area: string };

/** Room for the width of the line, above and below. */
const MARGIN = 3;
const MAX_SAMPLES = 80;

type Run = { start: number; values: number[] };

/** The elevations of a track, with a gap between its segments. */
export const elevationSeries = (fixes: readonly TrackFix[]): (number | null)[] =>
  splitTrackSegments(fixes).flatMap((segment, i) => {
    const elevations = segment.map((fix) => (hasElevation(fix) ? fix.ele : null));
    return i === 0 ? elevations : [null, ...elevations];
  });

/** One path a stretch, all on one vertical scale; stretches of a single value are left out. */
export function sparklineGeometry(series: Series, width: number, height: number): SparkPath[] {
  const runs = runsOf(series).filter(({ values }) => values.length > 1);
  if (width <= 0 || runs.length === 0) return [];
  const samples = runs.map(({ values }) => thinned(values));
  const lowest = Math.min(...samples.flat());
  const span = Math.max(1, Math.max(...samples.flat()) - lowest);

  return runs.map(({ start, values }, r) => {
    const run = samples[r]!;
    const xs = run.map((_, k) => (((start + (k / (run.length - 1)) * (values.length - 1)) / (series.length - 1)) * width).toFixed(1));
    const ys = run.map((value) => (MARGIN + (1 - (value - lowest) / span) * (height - 2 * MARGIN)).toFixed(1));
    const line = xs.map((x, k) => `${k === 0 ? 'M' : 'L'}${x} ${ys[k]}`).join(' ');
    return { line, area: `${line} L${xs.at(-1)} ${height} L${xs[0]} ${height} Z` };
  });
}

function runsOf(series: Series): Run[] {
  const runs: Run[] = [];
  let afterGap = true;
  series.forEach((value, start) => {
    const known = value !== null && Number.isFinite(value);
    if (known && afterGap) runs.push({ start, values: [value] });
    else if (known) runs.at(-1)!.values.push(value);
    afterGap = !known;
  });
  return runs;
}

/** By turns the highest and the lowest value of a stretch, so that summits and cols survive. */
function thinned(values: readonly number[]): number[] {
  const count = Math.min(MAX_SAMPLES, values.length);
  return Array.from({ length: count }, (_, i) => {
    const from = Math.floor((i / count) * values.length);
    const stretch = values.slice(from, Math.max(from + 1, Math.floor(((i + 1) / count) * values.length)));
    return i % 2 === 0 ? Math.max(...stretch) : Math.min(...stretch);
  });
}
