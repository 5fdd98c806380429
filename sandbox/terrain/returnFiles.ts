import { cellFromXZ } from '@/terrain/gridPosition';
import { RETURN_GEOMETRY, type ReachCluster, type ReachMeta, type ReachMetaV2, type ReachPlanes } from '@/terrain/reach/reach';
import { computeUserReach, type ReachDims } from '@/terrain/reach/returnSolver';
import { bearingDeg, type Ground, lonLatAt } from './ground';
import { type Run, sectorAt } from './runs';

export type Trailhead = ReachCluster & { x: number; z: number };

const QUANT = 5;

/** Where the two longest runs come out. */
export function trailheads(ground: Ground, runs: readonly Run[]): Trailhead[] {
  return runs.slice(0, 2).map(({ points }, i) => {
    const [x, , z] = points.at(-1)!;
    const [lon, lat] = lonLatAt(ground, x, z);
    const { ja, en } = sectorAt(bearingDeg(x, z));
    return {
      id: `trailhead-${i + 1}`,
      name: `${ja}登山口`,
      en: `${en} trailhead`,
      ja: `${ja}登山口`,
      lon,
      lat,
      x,
      z,
    };
  });
}

/** The way back to each trailhead, solved with the app's own solver: the files that the phone reads. */
export function returnFiles(heights: Uint16Array, dims: ReachDims, heads: readonly Trailhead[]): Record<string, object | Uint8Array> {
  const fields = heads.map(({ x, z }) => computeUserReach(heights, dims, cellFromXZ(x, z, dims.W, dims.H, dims.wm, dims.hm), QUANT));
  const plane = (name: keyof ReachPlanes): Uint8Array => Buffer.concat(fields.map((field) => field[name]));
  const clusters = heads.map(({ x: _x, z: _z, ...cluster }) => cluster);
  const common = { model: 'bc', quant: QUANT, blue: 50, amber: 300, clusters, params: { model: 'board-v5' } } as const;
  return {
    'reach.meta.json': { v: 1, bucketField: 'skin', ...common } satisfies ReachMeta,
    'reach.bc.skin.bin': plane('skin'),
    'reach.bc.climb.bin': plane('climb'),
    'reach.meta.v2.json': { v: 2, bucketField: 'geometry', ...common, geometry: RETURN_GEOMETRY } satisfies ReachMetaV2,
    'reach.bc.push.bin': plane('push'),
    'reach.bc.maxslope.bin': plane('maxslope'),
  };
}
