import { clamp, finite, roundHalfUp } from '@/core/numbers';
import type { BakedRun, RoutePoint } from '@/core/route';
import { routeTerrainTrust } from '@/core/trust';
import type { TerrainMeta } from '@/terrain/terrainMeta';

/** A place in the figure's square: (0, 0) is the north-west corner, (1, 1) the south-east corner. */
type FigurePoint = { u: number; v: number };

/** `segIdx` is the route's segment in which the point lies. */
export type ProfilePoint = { km: number; ele: number; segIdx: number };

/** A north-up square in the terrain's own metres, by its north-west corner. */
export type CropSquare = { x0: number; z0: number; side: number };

export type RouteFigureData = {
  line: FigurePoint[];
  start: FigurePoint;
  end: FigurePoint;
  /** One entry for each point of the line. */
  profile: ProfilePoint[];
  ascentM: number;
  descentM: number;
  lengthKm: number;
  cropM: CropSquare;
  /** The part of the square that is shown. */
  visible: { u0: number; u1: number; v0: number; v1: number };
  /** Whether the terrain's picture can lie under the line. */
  frame: 'relief' | 'plain';
};

type FigureOptions = {
  /** Margin on each side, as a part of the route's extent. */
  padding?: number;
  maxPoints?: number;
  segCount?: number;
};

const LEAST_SIDE_M = 80;

/** Prepares the drawing of a route; null for one without a line, or with terrain that cannot be trusted. */
export function routeFigure(
  { points, maxSlope }: BakedRun,
  meta: Pick<TerrainMeta, 'ele' | 'metric'> | null,
  { padding = 0.18, maxPoints = 120, segCount = 32 }: FigureOptions = {},
): RouteFigureData | null {
  if (points.length < 2 || !routeTerrainTrust(points, maxSlope).ok) return null;
  const [widthM, heightM] = meta?.metric ?? [0, 0];
  const frame = widthM > 0 && heightM > 0 ? 'relief' : 'plain';

  const eastward = rangeOf(points, 0);
  const southward = rangeOf(points, 2);
  const extentM = Math.max(eastward.most - eastward.least, southward.most - southward.least);
  const side = Math.max(LEAST_SIDE_M, extentM * (1 + 2 * padding));
  const x = placeSquare(eastward, side, frame === 'relief' ? widthM : null);
  const z = placeSquare(southward, side, frame === 'relief' ? heightM : null);

  const alongM = distancesAlong(points);
  const lowestM = finite(meta?.ele[0]) ?? 0;
  // The same stride as that of the route's segments, so that the indices meet.
  const stride = Math.max(1, Math.floor(points.length / Math.max(1, segCount)));
  const heights = points.map(([, y]) => y);
  const extremes = [heights.indexOf(Math.min(...heights)), heights.indexOf(Math.max(...heights))];
  const kept = thinnedIndices(points.length, Math.max(2, maxPoints), extremes);
  const line = kept.map((i) => ({ u: (points[i]![0] - x.from) / side, v: (points[i]![2] - z.from) / side }));

  return {
    line,
    start: line[0]!,
    end: line.at(-1)!,
    profile: kept.map((i) => ({
      km: roundHalfUp(alongM[i]! / 1000, 2),
      ele: roundHalfUp(heights[i]! + lowestM),
      segIdx: Math.min(Math.max(1, segCount) - 1, Math.floor(i / stride)),
    })),
    ...splitVertical(points),
    lengthKm: roundHalfUp(alongM.at(-1)! / 1000, 2),
    cropM: { x0: x.from, z0: z.from, side },
    visible: { u0: x.shownFrom, u1: x.shownTo, v0: z.shownFrom, v1: z.shownTo },
    frame,
  };
}

type Range = { least: number; most: number };

function rangeOf(points: readonly RoutePoint[], axis: 0 | 2): Range {
  const values = points.map((point) => point[axis]);
  return { least: Math.min(...values), most: Math.max(...values) };
}

/** Along one axis: centred on the route, moved into the terrain if it fits there, and cut off where the terrain ends. */
function placeSquare({ least, most }: Range, side: number, terrainM: number | null) {
  const centred = (least + most - side) / 2;
  if (terrainM === null) return { from: centred, shownFrom: 0, shownTo: 1 };
  const edge = terrainM / 2;
  const from = side <= terrainM ? clamp(centred, -edge, edge - side) : centred;
  const part = (metres: number) => (metres - from) / side;
  return {
    from,
    shownFrom: Math.min(Math.max(0, part(-edge)), part(least)),
    shownTo: Math.max(Math.min(1, part(edge)), part(most)),
  };
}

function distancesAlong(points: readonly RoutePoint[]): number[] {
  let alongM = 0;
  return points.map(([x, , z], i) => {
    const [beforeX, , beforeZ] = points[i - 1] ?? [x, 0, z];
    alongM += Math.hypot(x - beforeX, z - beforeZ);
    return alongM;
  });
}

/** At most so many indices, evenly spread, with the first, the last and the given ones among them. */
function thinnedIndices(count: number, most: number, keep: readonly number[]): number[] {
  if (count <= most) return Array.from({ length: count }, (_, i) => i);
  const indices = new Set([0, count - 1, ...keep]);
  const extra = Math.max(0, most - indices.size);
  for (let k = 1; k <= extra; k++) indices.add(roundHalfUp((k * (count - 1)) / (extra + 1)));
  return [...indices].sort((a, b) => a - b);
}

/** All that a route climbs and all that it drops. */
export function splitVertical(points: readonly RoutePoint[]): { ascentM: number; descentM: number } {
  let ascentM = 0;
  let descentM = 0;
  for (let i = 1; i < points.length; i++) {
    const riseM = points[i]![1] - points[i - 1]![1];
    if (riseM > 0) ascentM += riseM;
    else descentM -= riseM;
  }
  return { ascentM: roundHalfUp(ascentM), descentM: roundHalfUp(descentM) };
}
