import { publishedAssetIdentity, type TerrainData, terrainGrid } from './terrainMeta';

/**
 * Names one generation of a peak's terrain and keys everything derived from it. The published form is the same after a
 * restart; the runtime form names a single loaded record, and nothing may be stored under it.
 */
export type TerrainIdentity = `published:${string}` | `runtime:${string}`;

const runtimeNumbers = new WeakMap<TerrainData, number>();
let lastRuntimeNumber = 0;

export function terrainDataIdentity(data: TerrainData): TerrainIdentity {
  const { meta, heights } = data;
  const published = publishedAssetIdentity(meta, 'height.bin');
  if (published?.bytes !== heights.byteLength) return `runtime:${meta.id}:${runtimeNumberOf(data)}`;
  const facts = [
    meta.id,
    meta.pack?.stampedAt,
    published.sha,
    published.bytes,
    terrainGrid(meta),
    meta.grid,
    meta.bbox,
    meta.center,
    meta.metric,
    meta.ele,
    meta.vexag ?? null,
    meta.slopeBaseM ?? null,
  ];
  return `published:${JSON.stringify(facts)}`;
}

function runtimeNumberOf(data: TerrainData): number {
  const number = runtimeNumbers.get(data) ?? ++lastRuntimeNumber;
  runtimeNumbers.set(data, number);
  return number;
}
