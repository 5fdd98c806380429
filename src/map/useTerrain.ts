import { useCallback, useEffect, useState } from 'react';
import type { Area } from '@/core/areas/areas';
import { getTerrain } from '@/terrain/terrainCache';
import type { TerrainData } from '@/terrain/terrainMeta';

/** Neither: it is being loaded. */
type Loaded = { terrain: TerrainData | null; error: unknown };
const NOTHING: Loaded = { terrain: null, error: null };

/** The peak's terrain while the screen is in front. Out of sight it is dropped, for whoever needs the memory. */
export function useTerrain(area: Area, focused: boolean): Loaded & { retry: () => void } {
  const [loaded, setLoaded] = useState(NOTHING);
  const [attempt, setAttempt] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: every new attempt loads again
  useEffect(() => {
    if (!focused) return;
    let wanted = true;
    getTerrain(area).then(
      (terrain) => {
        if (wanted) setLoaded({ terrain, error: null });
      },
      (error) => {
        if (!wanted) return;
        console.log('terrain load', error);
        setLoaded({ terrain: null, error });
      },
    );
    return () => {
      wanted = false;
      setLoaded(NOTHING);
    };
  }, [area, focused, attempt]);

  return { ...loaded, retry: useCallback(() => setAttempt((last) => last + 1), []) };
}
