import { useEffect, useState } from 'react';
import type { Area } from '@/core/areas/areas';
import { isTerrainAssetIntegrityError } from '@/terrain/assetError';
import type { ReachField } from '@/terrain/reach/reach';
import { fetchReachField } from '@/terrain/reach/reachField';
import { homeLabelOf } from '@/terrain/reach/routeReach';
import { ensureUserReach, useMyStart } from '@/terrain/reach/userReach';
import { type TerrainIdentity, terrainDataIdentity } from '@/terrain/terrainIdentity';
import type { TerrainData } from '@/terrain/terrainMeta';

export type ReturnField = {
  isOn: boolean;
  field: ReachField | null;
  /** `none`: cannot be had. `invalid`: came, and failed a check. */
  status: 'loading' | 'ready' | 'none' | 'invalid';
  /** The field leads to the user's own start point. */
  toOwnStart: boolean;
  /** Where the way back ends; null without a field. */
  destination: string | null;
};

type Baked = { identity: TerrainIdentity; field: ReachField | null; error: unknown };

/** The way back on the terrain on show: to the user's own start point when there is one, else to the peak's trailheads. */
export function useReturnField(area: Area, terrain: TerrainData | null, active: boolean): ReturnField {
  const [lastBaked, setBaked] = useState<Baked | null>(null);
  const own = useMyStart(area.id);
  const identity = terrain && terrainDataIdentity(terrain);
  const baked = lastBaked?.identity === identity ? lastBaked : null;
  const wanted = active && terrain !== null;

  useEffect(() => {
    if (!wanted || identity === null || baked) return;
    let awaited = true;
    fetchReachField(area.id, terrain.meta).then(
      (field) => awaited && setBaked({ identity, field, error: null }),
      (error) => awaited && setBaked({ identity, field: null, error }),
    );
    return () => {
      awaited = false;
    };
  }, [wanted, identity, baked, area.id, terrain]);

  // Whoever switches the colours on again, or comes back to the map, tries once more.
  useEffect(() => {
    if (!wanted) setBaked((last) => (last?.field ? last : null));
  }, [wanted]);

  const bakedMeta = baked?.field?.meta ?? null;
  useEffect(() => {
    if (active && own.start && terrain) void ensureUserReach(area, terrain, bakedMeta, { full: true });
  }, [active, own.start, terrain, area, bakedMeta]);

  const toOwnStart = own.start !== null;
  const solved = own.field?.complete && own.field.terrainIdentity === identity ? own.field : null;
  const field = toOwnStart ? solved : (baked?.field ?? null);
  const ownFailed = own.status === 'coarse' || own.status === 'offgrid' || own.status === 'error';
  return {
    isOn: active,
    field,
    status: field ? 'ready' : toOwnStart ? (ownFailed ? 'none' : 'loading') : statusOf(baked),
    toOwnStart,
    destination: field && homeLabelOf(field.meta.clusters, !toOwnStart),
  };
}

const statusOf = (baked: Baked | null): 'loading' | 'none' | 'invalid' =>
  !baked ? 'loading' : isTerrainAssetIntegrityError(baked.error) ? 'invalid' : 'none';
