import { useEffect, useState } from 'react';
import { fieldOfflineReadiness, type OfflineReadiness, type TerrainPackState, type TilePackState } from '@/terrain/packs/offlineReadiness';
import { packComplete, packHasTerrain } from '@/terrain/packs/packFiles';
import { readManifest } from '@/terrain/packs/packStore';
import { tilePackProbe } from '@/terrain/packs/tilePackStore';

const CHECKING = { state: 'checking' } as const;
const UNKNOWN = { state: 'unknown' } as const;

async function checkTerrainPack(areaId: string): Promise<TerrainPackState> {
  const manifest = await readManifest(areaId);
  return { state: 'known', terrain: packHasTerrain(manifest), complete: packComplete(manifest) };
}

async function checkTilePack(areaId: string): Promise<TilePackState> {
  const probe = await tilePackProbe(areaId);
  return probe.ok ? { state: 'known', present: probe.status !== null, complete: probe.status?.complete ?? false } : UNKNOWN;
}

/** Whether the peak can be used without signal, looked up anew each time the screen comes to the front. */
export function useOfflineReadiness(areaId: string, focused: boolean): OfflineReadiness {
  const [terrain, setTerrain] = useState<TerrainPackState>(CHECKING);
  const [tiles, setTiles] = useState<TilePackState>(CHECKING);

  useEffect(() => {
    if (!focused) return;
    let wanted = true;
    setTerrain(CHECKING);
    setTiles(CHECKING);
    checkTerrainPack(areaId)
      .catch(() => UNKNOWN)
      .then((state) => wanted && setTerrain(state));
    checkTilePack(areaId)
      .catch(() => UNKNOWN)
      .then((state) => wanted && setTiles(state));
    return () => {
      wanted = false;
    };
  }, [areaId, focused]);

  return fieldOfflineReadiness(terrain, tiles);
}
