import { clamp } from '@/core/numbers';
import { type TerrainData, type TerrainMeta, terrainGrid } from '@/terrain/terrainMeta';

// The terrain frame of the 3D view: metres from the middle of the terrain, x east, z south, and y up from the lowest
// elevation, exaggerated.

const DEFAULT_VEXAG = 1.45;

export const exaggeration = ({ vexag }: TerrainMeta): number => vexag ?? DEFAULT_VEXAG;

/** Metres of the frame for each step of a stored height. */
export const heightStepM = (meta: TerrainMeta): number => ((meta.ele[1] - meta.ele[0]) / 65535) * exaggeration(meta);

export const elevationToWorldY = (elevationM: number, lowestM: number, vexag: number): number => (elevationM - lowestM) * vexag;

/** `u` and `v` run from 0 to 1 over the terrain, eastwards and southwards; outside it they leave that range. */
export function projectLonLat(lon: number, lat: number, { bbox, metric }: TerrainMeta): { x: number; z: number; u: number; v: number } {
  const [west, south, east, north] = bbox;
  const u = (lon - west) / (east - west);
  const v = (north - lat) / (north - south);
  return { x: (u - 0.5) * metric[0], z: (v - 0.5) * metric[1], u, v };
}

/** The height of the drawn ground at a place; beyond the terrain that of its nearest edge. */
export type GroundHeight = (x: number, z: number) => number;

export function makeHeightSampler({ meta, heights }: TerrainData): GroundHeight {
  const [W, H] = terrainGrid(meta);
  const [widthM, depthM] = meta.metric;
  const stepM = heightStepM(meta);
  return (x, z) => {
    const column = clamp((x / widthM + 0.5) * (W - 1), 0, W - 1);
    const row = clamp((z / depthM + 0.5) * (H - 1), 0, H - 1);
    const west = Math.floor(column);
    const north = Math.floor(row);
    const east = Math.min(W - 1, west + 1);
    const upper = north * W;
    const lower = Math.min(H - 1, north + 1) * W;
    const u = column - west;
    const v = row - north;
    const onNorth = heights[upper + west]! * (1 - u) + heights[upper + east]! * u;
    const onSouth = heights[lower + west]! * (1 - u) + heights[lower + east]! * u;
    return (onNorth * (1 - v) + onSouth * v) * stepM;
  };
}
