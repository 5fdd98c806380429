import type { TerrainData, TerrainMeta } from '@/terrain/terrainMeta';

/** A terrain from rows of elevations, north first, with posts 10 m apart and no exaggeration unless `meta` says otherwise. */
export function smallTerrain(rows: readonly (readonly number[])[], meta: Partial<TerrainMeta> = {}): TerrainData {
  const all = rows.flat();
  const ele = [Math.min(...all), Math.max(...all, Math.min(...all) + 1)] as const;
  const grid = [rows[0]!.length, rows.length] as const;
  return {
    meta: {
      id: 'small',
      bbox: [140, 42, 141, 43],
      center: [140.5, 42.5],
      metric: [10 * (grid[0] - 1), 10 * (grid[1] - 1)],
      grid,
      ele,
      vexag: 1,
      ...meta,
    },
    heights: Uint16Array.from(all, (elevation) => Math.round(((elevation - ele[0]) / (ele[1] - ele[0])) * 65535)),
  };
}
