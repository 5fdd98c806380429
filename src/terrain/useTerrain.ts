import { useCallback } from 'react';
import type { Area } from '@/core/areas/areas';
import { getTerrain } from '@/terrain/terrainCache';
import type { TerrainData } from '@/terrain/terrainMeta';
import { useLoaded } from '@/ui/useLoaded';

/** The peak's terrain while the screen is in front. Out of sight it is dropped, for whoever needs the memory. */
export function useTerrain(area: Area, focused: boolean): { terrain: TerrainData | null; error: unknown; retry: () => void } {
  const load = useCallback(
    () =>
      getTerrain(area).catch((error) => {
        console.log('terrain load', error);
        throw error;
      }),
    [area],
  );
  const { value, error, reload } = useLoaded(focused ? load : null);
  return { terrain: value, error, retry: reload };
}
