import { type Box, M_PER_DEG_LAT } from './geo';

/** How much detail an offline map holds. */
export type TileTier = { readonly id: string; readonly maxZ: number };
export type TilePackEstimate = { tiles: number; bytes: number };

export const TILE_PAD_KM = 2;
export const TILE_MIN_Z = 10;
export const TILE_MAX_Z = 16;
export const TILE_TIERS: readonly [TileTier, ...TileTier[]] = [
  { id: 'standard', maxZ: 15 },
  { id: 'high', maxZ: 16 },
];
export const DEFAULT_TIER = 'standard';

/** Measured means; the deepest zooms hold the smallest tiles. */
export const MEAN_TILE_BYTES = 22847;
const MEAN_TILE_BYTES_TO_16 = 17517;

/** How deep the tiles of each of the map's sources go. */
const SOURCE_MAX_Z = [18, 16, 13];
const ESTIMATE_MIN_Z = 11;

export const tierMaxZ = (id: string): number => (TILE_TIERS.find((tier) => tier.id === id) ?? TILE_TIERS[0]).maxZ;

/** The box widened on every side. */
export function padBounds([west, south, east, north]: Box, km = TILE_PAD_KM): [number, number, number, number] {
  const latDeg = (1000 * km) / M_PER_DEG_LAT;
  const lonDeg = latDeg / Math.max(0.05, Math.cos((((south + north) / 2) * Math.PI) / 180));
  return [west - lonDeg, south - latDeg, east + lonDeg, north + latDeg];
}

/** What a map of the box takes, with its margin, to be shown before it is downloaded. */
export function estimateTilePack(bbox: Box, maxZ = TILE_MAX_Z): TilePackEstimate {
  const box = padBounds(bbox);
  let tiles = 0;
  for (const sourceMaxZ of SOURCE_MAX_Z) {
    for (let z = ESTIMATE_MIN_Z; z <= Math.min(maxZ + 1, sourceMaxZ); z++) tiles += tilesAt(box, z);
  }
  return { tiles, bytes: tiles * (maxZ === 16 ? MEAN_TILE_BYTES_TO_16 : MEAN_TILE_BYTES) };
}

function tilesAt([west, south, east, north]: Box, z: number): number {
  const side = 2 ** z;
  const column = (lon: number) => Math.floor(((lon + 180) / 360) * side);
  const row = (lat: number) => {
    const phi = (lat * Math.PI) / 180;
    return Math.floor(((1 - Math.log(Math.tan(phi) + 1 / Math.cos(phi)) / Math.PI) / 2) * side);
  };
  return (column(east) - column(west) + 1) * (row(south) - row(north) + 1);
}
