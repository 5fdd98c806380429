import { TRACK_GAP_MS } from '@/recording/track/trackSegments';

/** One point of a shared track: where and when, and nothing else of what the phone has noted. */
export type PublicTrackPoint = {
  lat: number;
  lon: number;
  /** Epoch ms. */
  t: number;
  /** Metres. */
  ele?: number;
  /** The first one after a break in the recording. */
  segmentStart?: true;
};

export const publicPoint = ({ lat, lon, t, ele, segmentStart }: PublicTrackPoint): PublicTrackPoint => ({
  lat,
  lon,
  t,
  ...(ele !== undefined && { ele }),
  ...(segmentStart && { segmentStart }),
});

/** As many points as the service takes. */
export const MAX_PUBLIC_POINTS = 10_000;

const isBreak = (points: readonly PublicTrackPoint[], i: number): boolean =>
  points[i]!.segmentStart === true || points[i]!.t - points[i - 1]!.t > TRACK_GAP_MS;

/**
 * Thins a track evenly to the limit. Every piece keeps both of its ends, and enough points in between that no rest on the way
 * looks like a break.
 */
export function simplifyPublicTrack(points: readonly PublicTrackPoint[], limit = MAX_PUBLIC_POINTS): PublicTrackPoint[] {
  if (!Number.isInteger(limit) || limit < 2) throw new Error('point_limit');
  if (points.length <= limit) return points.map((point) => ({ ...point }));
  const needed = new Set([0, points.length - 1]);
  for (let i = 1; i < points.length; i++) {
    if (isBreak(points, i)) needed.add(i - 1).add(i);
  }
  for (;;) {
    if (needed.size > limit) throw new Error('too_many_segments');
    const kept = spread(points.length, needed, limit);
    const missing = missingInRests(points, kept);
    if (missing.length === 0) return kept.map((i) => ({ ...points[i]! }));
    for (const i of missing) needed.add(i);
  }
}

/** The needed points and, evenly from between them, as many others as there is room for. */
function spread(count: number, needed: ReadonlySet<number>, limit: number): number[] {
  const others: number[] = [];
  for (let i = 0; i < count; i++) if (!needed.has(i)) others.push(i);
  const room = Math.min(limit - needed.size, others.length);
  const chosen = Array.from({ length: room }, (_, j) => others[Math.floor((j * others.length) / room)]!);
  return [...needed, ...chosen].sort((a, b) => a - b);
}

/** Points whose loss would leave a gap like that of a break where the track has none. */
function missingInRests(points: readonly PublicTrackPoint[], kept: readonly number[]): number[] {
  const missing: number[] = [];
  for (let k = 1; k < kept.length; k++) {
    let from = kept[k - 1]!;
    for (let i = from + 1; i < kept[k]!; i++) {
      if (points[i + 1]!.t - points[from]!.t <= TRACK_GAP_MS) continue;
      missing.push(i);
      from = i;
    }
  }
  return missing;
}

/** A track as lines in a box, one a piece: "x,y x,y …", north up. */
export function communityTrace(points: readonly PublicTrackPoint[], width = 300, height = 200, margin = 12): string[] {
  if (points.length < 2) return [];
  const meanLat = points.reduce((sum, { lat }) => sum + lat, 0) / points.length;
  const shrink = Math.cos((meanLat * Math.PI) / 180);
  const x = extent(points.map(({ lon }) => lon * shrink));
  const y = extent(points.map(({ lat }) => lat));
  const scale = Math.min((width - 2 * margin) / Math.max(x.span, 1e-8), (height - 2 * margin) / Math.max(y.span, 1e-8));
  const left = (width - x.span * scale) / 2;
  const below = (height - y.span * scale) / 2;
  const lines: string[][] = [];
  for (const [i, { lat, lon }] of points.entries()) {
    if (i === 0 || isBreak(points, i)) lines.push([]);
    const pair = [left + (lon * shrink - x.least) * scale, height - below - (lat - y.least) * scale];
    lines.at(-1)!.push(pair.map((value) => value.toFixed(3)).join());
  }
  return lines.map((line) => line.join(' '));
}

function extent(values: readonly number[]): { least: number; span: number } {
  const least = values.reduce((a, b) => Math.min(a, b));
  return { least, span: values.reduce((a, b) => Math.max(a, b)) - least };
}
