import { columnRowFromXZ } from '@/terrain/gridPosition';
import {
  type CellGeometry,
  geometryBucket,
  REACH_CAP,
  REACH_NONE,
  RETURN_GEOMETRY,
  type ReachBucket,
  type ReachCluster,
  type ReachField,
  rawState,
  USER_REACH_MODEL,
} from './reach';

/** What it takes to get back out from the points of a route. Figures are null when no point has one. */
export type RouteReach = {
  hasBake: true;
  origin: 'baked' | 'user';
  /** What the way back is measured to. */
  homeLabel: string;
  maxClimbM: number | null;
  maxPushM: number | null;
  maxSlopeDeg: number | null;
  worstBucket: ReachBucket | null;
  /** The route crosses the modelled point of no return. */
  crossesWarnLine: boolean;
  /** Points on the grid, and outside it. */
  sampled: number;
  offGrid: number;
  /** Points on the grid without a modelled way back. Where there are any, the figures of the others are the least it takes. */
  unreachable: number;
  clusterCount: number;
};

/** The trailhead with the cheapest way back from a cell; the first of several. */
export function resolveCluster(skin: Uint8Array, cell: number, planeSize: number, clusterCount: number): number {
  let best = REACH_NONE;
  let cluster = 0;
  for (let c = 0; c < clusterCount; c++) {
    const cost = skin[c * planeSize + cell]!;
    if (cost >= best) continue;
    best = cost;
    cluster = c;
  }
  return cluster;
}

export function geometryAt(field: ReachField, cell: number, planeSize: number): CellGeometry {
  const cluster = resolveCluster(field.skin, cell, planeSize, field.meta.clusters.length);
  const at = cluster * planeSize + cell;
  const state = rawState(field.skin[at]!);
  const read = (byte: number, limit: number, unit: number): number =>
    state === 'ok' && byte < limit ? byte * unit : Number.POSITIVE_INFINITY;
  return {
    state,
    climbM: read(field.climb[at]!, REACH_CAP, field.meta.quant),
    pushM: read(field.push[at]!, REACH_CAP, RETURN_GEOMETRY.pushQuant),
    maxSlopeDeg: read(field.maxslope[at]!, REACH_NONE, 1),
    cluster,
  };
}

export function homeLabelOf(clusters: readonly ReachCluster[], baked: boolean): string {
  return clusters.map(({ name, ja }) => (baked && ja?.trim()) || name).join(' / ') || '—';
}

const WORSE: readonly (ReachBucket | null)[] = [null, 'blue', 'amber', 'red'];

/** Reads a field at the route's own points, given in the terrain frame. */
export function sampleRouteReach(
  points: readonly (readonly [number, number, number])[] | null | undefined,
  field: ReachField,
  W: number,
  H: number,
  metricW: number,
  metricH: number,
): RouteReach {
  const isUser = field.meta.model === USER_REACH_MODEL;
  const cells: CellGeometry[] = [];
  let offGrid = 0;
  for (const [x, , z] of points ?? []) {
    const [column, row] = columnRowFromXZ(x, z, W, H, metricW, metricH);
    if (column < 0 || column >= W || row < 0 || row >= H) offGrid += 1;
    else cells.push(geometryAt(field, row * W + column, W * H));
  }
  const worst = cells.reduce((most, cell) => Math.max(most, WORSE.indexOf(geometryBucket(cell))), 0);
  return {
    hasBake: true,
    origin: isUser ? 'user' : 'baked',
    homeLabel: homeLabelOf(field.meta.clusters, !isUser),
    maxClimbM: highest(cells.map(({ climbM }) => climbM)),
    maxPushM: highest(cells.map(({ pushM }) => pushM)),
    maxSlopeDeg: highest(cells.map(({ maxSlopeDeg }) => maxSlopeDeg)),
    worstBucket: WORSE[worst] ?? null,
    crossesWarnLine: WORSE[worst] === 'red',
    sampled: cells.length,
    offGrid,
    unreachable: cells.filter(({ state }) => state !== 'ok').length,
    clusterCount: field.meta.clusters.length,
  };
}

function highest(figures: readonly number[]): number | null {
  const finite = figures.filter(Number.isFinite);
  return finite.length > 0 ? Math.max(...finite) : null;
}
