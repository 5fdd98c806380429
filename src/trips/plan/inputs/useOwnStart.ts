import { useEffect, useMemo } from 'react';
import type { Area } from '@/core/areas/areas';
import type { RoutePoint } from '@/core/route';
import { cellFromXZ } from '@/terrain/gridPosition';
import type { ReachMetaV2 } from '@/terrain/reach/reach';
import { reachDims, userReachFeasible } from '@/terrain/reach/returnSolver';
import { ensureUserReach, type MyStartState, useMyStart } from '@/terrain/reach/userReach';
import { type TerrainIdentity, terrainDataIdentity } from '@/terrain/terrainIdentity';
import type { TerrainData } from '@/terrain/terrainMeta';
import { useTerrain } from '@/terrain/useTerrain';

export type OwnStart = MyStartState & {
  terrainIdentity: TerrainIdentity | null;
  /** Metres between two posts of the terrain; null until it is loaded. */
  pitchM: number | null;
  /** The terrain could not be loaded, so that nothing is worked out from the own start point. */
  terrainFailed: boolean;
  retry: () => void;
};

/** The user's own start point, and the way back to it from the route, worked out while the screen is in front. */
export function useOwnStart(
  area: Area,
  focused: boolean,
  points: readonly RoutePoint[],
  wantKey: string,
  published: ReachMetaV2 | null,
): OwnStart {
  const state = useMyStart(area.id);
  const { start } = state;
  const { terrain, error, retry } = useTerrain(area, focused && start !== null);

  useEffect(() => {
    if (start && terrain && points.length > 0) void ensureUserReach(area, terrain, published, { until: cellsOf(points, terrain), wantKey });
  }, [area, start, terrain, points, wantKey, published]);

  return {
    ...state,
    terrainIdentity: useMemo(() => terrain && terrainDataIdentity(terrain), [terrain]),
    pitchM: terrain && userReachFeasible(reachDims(terrain.meta)).pitchM,
    terrainFailed: error !== null,
    retry,
  };
}

function cellsOf(points: readonly RoutePoint[], { meta }: TerrainData): Int32Array {
  const { W, H, wm, hm } = reachDims(meta);
  return Int32Array.from(points, ([x, , z]) => cellFromXZ(x, z, W, H, wm, hm));
}
