import type { Box } from '@/core/geo';
import { isRecord } from '@/core/json';
import { assertAssetByteLength, isShaPrefix, parseJsonText } from './assetChecks';
import { type AssetSource, TerrainAssetError } from './assetError';

/** East-west, then north-south. */
export type Pair = readonly [number, number];

/** What a peak publishes beside its heights. A file's `sha` is the beginning of its SHA-256. */
export type TerrainMeta = {
  id: string;
  bbox: Box;
  /** Size of the box in metres. */
  metric: Pair;
  /** Samples of the terrain grid; the heights have `hgrid` instead where that is given. */
  grid: Pair;
  hgrid?: Pair;
  /** Lowest and highest elevation in metres. */
  ele: Pair;
  /** Longitude, latitude. */
  center: Pair;
  /** Vertical exaggeration of the 3D view. */
  vexag?: number;
  /** Horizontal baseline over which slopes are measured, in metres. */
  slopeBaseM?: number | null;
  attribution?: { terrain: string; routes?: string; pistes?: string };
  /** Binds the published files to one generation. */
  pack?: { stampedAt?: string; files?: Record<string, { sha?: string; bytes?: number }> };
  textureBake?: { assets?: Record<string, { dimensions?: Pair; jpegBytes?: number; sourceSha256?: string }> };
};

/** One peak's terrain, shared read-only. A height h lies h / 65535 of the way from the lowest to the highest elevation. */
export type TerrainData = {
  meta: TerrainMeta;
  /** Rows from north to south, each from west to east; the outermost samples lie on the edges of the box. */
  heights: Uint16Array<ArrayBuffer>;
};

/** What a stamp says of one file: how its SHA-256 begins, in lower case, and its size. */
export type PublishedAssetIdentity = { sha: string; bytes: number };

/** Columns and rows of the heights and of the return planes. */
export const terrainGrid = (meta: TerrainMeta): Pair => meta.hgrid ?? meta.grid;

/** Checks a value against the rules of a metadata file and returns it unchanged. */
export function parseTerrainMeta(
  value: unknown,
  asset = 'meta.json',
  url = asset,
  expectedId?: string,
  source: AssetSource = 'network',
): TerrainMeta {
  if (!isTerrainMeta(value) || (expectedId !== undefined && value.id !== expectedId)) {
    throw new TerrainAssetError('metadata', asset, url, `${asset} did not describe a valid terrain grid`, { source });
  }
  const normal = value.textureBake?.assets?.[`${value.id}.normal.jpg`]?.dimensions;
  const [width, height] = terrainGrid(value);
  if (normal && (normal[0] !== width || normal[1] !== height)) {
    throw new TerrainAssetError('metadata', asset, url, `${asset} normal dimensions disagreed with its terrain grid`, { source });
  }
  return value;
}

export function parseTerrainMetaText(
  text: string,
  asset = 'meta.json',
  url = asset,
  expectedId?: string,
  source: AssetSource = 'disk',
): TerrainMeta {
  return parseTerrainMeta(parseJsonText(text, asset, url, source), asset, url, expectedId, source);
}

/** Size of a file that holds so many bytes for every sample of the grid. */
export function gridFileBytes(meta: TerrainMeta, bytesPerSample: number, asset: string, url: string): number {
  const [width, height] = terrainGrid(meta);
  const bytes = width * height * bytesPerSample;
  if (!isPositiveCount(bytes)) throw new TerrainAssetError('metadata', asset, url, `Unsafe dimensions for ${asset}`);
  return bytes;
}

/** Size of the height file that fits the metadata: two bytes a sample. */
export const expectedHeightBytes = (meta: TerrainMeta, url = 'height.bin'): number => gridFileBytes(meta, 2, 'height.bin', url);

export function terrainFromBytes(
  meta: TerrainMeta,
  bytes: Uint8Array<ArrayBuffer>,
  url = 'height.bin',
  source: AssetSource = 'network',
): TerrainData {
  assertAssetByteLength(bytes.length, expectedHeightBytes(meta, url), 'height.bin', url, source);
  // The file is little-endian, as is every phone. A window into a larger buffer may begin at an odd address.
  const own = bytes.length === bytes.buffer.byteLength ? bytes : bytes.slice();
  return { meta, heights: new Uint16Array(own.buffer) };
}

/** The stamped identity of a file, or null when this generation does not vouch for it. */
export function publishedAssetIdentity(meta: TerrainMeta, fileName: string): PublishedAssetIdentity | null {
  const file = meta.pack?.files?.[fileName];
  if (!meta.pack?.stampedAt || !isShaPrefix(file?.sha) || !isPositiveCount(file.bytes)) return null;
  return { sha: file.sha.toLowerCase(), bytes: file.bytes };
}

export function requiredPublishedAssetIdentity(
  meta: TerrainMeta,
  fileName: string,
  asset: string,
  url: string,
  source: AssetSource = 'network',
): PublishedAssetIdentity {
  const identity = publishedAssetIdentity(meta, fileName);
  if (identity) return identity;
  const message = `Terrain metadata did not publish a stamped sha+byte identity for ${fileName}`;
  throw new TerrainAssetError('metadata', asset, url, message, { source });
}

/** Requires that the generation lists the files at all. */
export function assertPublishedFiles(meta: TerrainMeta, fileNames: readonly string[], asset: string, url: string): void {
  const missing = fileNames.filter((name) => !meta.pack?.files?.[name]);
  if (missing.length === 0) return;
  const message = `Terrain generation ${meta.pack?.stampedAt ?? '(unstamped)'} does not publish ${missing.join(', ')}`;
  throw new TerrainAssetError('unpublished', asset, url, message);
}

const isText = (value: unknown): value is string => typeof value === 'string';
const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);
const isPositive = (value: unknown): boolean => isNumber(value) && value > 0;
const isPositiveCount = (value: unknown): value is number => Number.isSafeInteger(value) && (value as number) >= 1;
const isSampleCount = (value: unknown): boolean => isPositiveCount(value) && value >= 2;

const isList = (value: unknown, length: number, accepts: (entry: unknown) => boolean): boolean =>
  Array.isArray(value) && value.length === length && value.every(accepts);

const isSize = (value: unknown): boolean => isList(value, 2, isSampleCount);

/** A key that is present with the value null counts as present. */
const isAbsentOr = (value: unknown, accepts: (value: unknown) => boolean): boolean => value === undefined || accepts(value);

const isMapOf = (value: unknown, accepts: (entry: Record<string, unknown>) => boolean): boolean =>
  isRecord(value) && Object.values(value).every((entry) => isRecord(entry) && accepts(entry));

function isTerrainMeta(value: unknown): value is TerrainMeta {
  return (
    isRecord(value) &&
    isText(value.id) &&
    value.id !== '' &&
    isList(value.bbox, 4, isNumber) &&
    isList(value.metric, 2, isPositive) &&
    isSize(value.grid) &&
    isAbsentOr(value.hgrid, isSize) &&
    isList(value.ele, 2, isNumber) &&
    (value.ele as Pair)[1] > (value.ele as Pair)[0] &&
    isList(value.center, 2, isNumber) &&
    isAbsentOr(value.vexag, isPositive) &&
    (value.slopeBaseM === null || isAbsentOr(value.slopeBaseM, isPositive)) &&
    isAbsentOr(value.attribution, isAttribution) &&
    isAbsentOr(value.pack, isPack) &&
    isAbsentOr(value.textureBake, isTextureBake)
  );
}

const isAttribution = (value: unknown): boolean =>
  isRecord(value) &&
  isText(value.terrain) &&
  value.terrain.trim() !== '' &&
  isAbsentOr(value.routes, isText) &&
  isAbsentOr(value.pistes, isText);

const isPack = (value: unknown): boolean =>
  isRecord(value) &&
  isAbsentOr(value.stampedAt, (stamp) => isText(stamp) && stamp !== '') &&
  isAbsentOr(value.files, (files) =>
    isMapOf(files, (file) => isAbsentOr(file.sha, isShaPrefix) && isAbsentOr(file.bytes, isPositiveCount)),
  );

const isTextureBake = (value: unknown): boolean =>
  isRecord(value) &&
  isAbsentOr(value.assets, (assets) =>
    isMapOf(
      assets,
      (texture) =>
        isAbsentOr(texture.dimensions, isSize) &&
        isAbsentOr(texture.jpegBytes, isPositiveCount) &&
        isAbsentOr(texture.sourceSha256, (sha) => isText(sha) && /^[0-9a-f]{64}$/i.test(sha)),
    ),
  );
