import { ORIGIN } from '@/backend/settings';
import { isAddedPeak } from '@/core/areas/areas';
import { reasonOf } from '@/core/failure';
import { assertAssetByteLength, parseJsonBytes } from './assetChecks';
import { assertAssetSha256 } from './assetDigest';
import { type AssetSource, TerrainAssetError } from './assetError';
import { fetchOriginBytes, fetchOriginJson, fetchStampedBytes, fetchUncached, terrainUrl } from './assetFetch';
import { matchesIdentity, type PackFile } from './packs/packFiles';
import { hasLocal, localAssetRecord, localAssetUri, localBytes, localJson } from './packs/packStore';
import { parseReachMeta, parseReachMetaV2, type ReachMeta, type ReachMetaV2 } from './reach/reach';
import { type PublishedAssetIdentity, parseTerrainMeta, type TerrainMeta } from './terrainMeta';

// Single files of a peak: from its offline pack when that holds them, else from the web.

const addressOf = (peakId: string, file: PackFile, version?: number): string =>
  terrainUrl(ORIGIN, peakId, file) + (version === undefined ? '' : `?v=${version}`);

const log = (peakId: string, file: PackFile, outcome: string): void => console.log(`[judge] asset ${peakId}.${file} ${outcome}`);

/** A file that a screen can do without; null when it cannot be had. */
export const assetBytes = (peakId: string, file: PackFile): Promise<Uint8Array<ArrayBuffer> | null> =>
  optional(peakId, file, localBytes, fetchOriginBytes, (bytes) => ` ${bytes.length}`);

export const assetJson = (peakId: string, file: PackFile): Promise<unknown> =>
  optional(peakId, file, localJson, fetchOriginJson, () => ' json');

async function optional<Content>(
  peakId: string,
  file: PackFile,
  readLocal: (peakId: string, file: PackFile) => Promise<Content | null>,
  fetchFile: (url: string, asset: string) => Promise<Content>,
  described: (content: Content) => string,
): Promise<Content | null> {
  if (isAddedPeak(peakId)) return null;
  const local = await readLocal(peakId, file);
  if (local !== null) {
    log(peakId, file, `disk${described(local)}`);
    return local;
  }
  try {
    const fetched = await fetchFile(addressOf(peakId, file), file);
    log(peakId, file, `net${described(fetched)}`);
    return fetched;
  } catch (failure) {
    log(peakId, file, `unavailable ${reasonOf(failure)}`);
    return null;
  }
}

/** The path of the pack's copy. */
export const localAssetPath = localAssetUri;

export const hasLocalAssets = async (peakId: string, files: readonly PackFile[]): Promise<boolean> =>
  (await Promise.all(files.map((file) => hasLocal(peakId, file)))).every(Boolean);

/** The peak's metadata; `force` asks the web even when the pack has a copy. */
export async function terrainMetaAsset(peakId: string, force = false): Promise<TerrainMeta> {
  const url = addressOf(peakId, 'meta.json');
  if (force || !(await hasLocal(peakId, 'meta.json'))) {
    const value = await fetchOriginJson(url, 'meta.json', fetchUncached);
    log(peakId, 'meta.json', 'net json');
    return parseTerrainMeta(value, 'meta.json', url, peakId);
  }
  const value = await localJson(peakId, 'meta.json');
  if (value === null) throw new TerrainAssetError('json', 'meta.json', url, 'Downloaded meta.json was not valid JSON', { source: 'disk' });
  log(peakId, 'meta.json', 'disk json');
  return parseTerrainMeta(value, 'meta.json', url, peakId, 'disk');
}

type Reader<Meta> = (value: unknown, asset: string, url: string, source: AssetSource) => Meta;

const reachJson =
  <Meta>(file: PackFile, parse: Reader<Meta>) =>
  async (peakId: string, version: number, identity: PublishedAssetIdentity | null, force = false): Promise<Meta> => {
    const { bytes, source } = await boundBytes(peakId, file, version, identity, force);
    const url = addressOf(peakId, file, version);
    const value = parseJsonBytes(bytes, file, url, source);
    log(peakId, file, source === 'disk' ? 'disk json' : 'net json');
    return parse(value, file, url, source);
  };

/** The two descriptions of the return planes, as the loaded terrain's stamp identifies them. */
export const reachMetaAsset = reachJson<ReachMeta>('reach.meta.json', parseReachMeta);
export const reachMetaV2Asset = reachJson<ReachMetaV2>('reach.meta.v2.json', parseReachMetaV2);

/** A file of exactly this size and identity, or a failure. */
export async function requiredAssetBytes(
  peakId: string,
  file: PackFile,
  expectedBytes: number,
  version: number,
  identity: PublishedAssetIdentity | null,
  force = false,
): Promise<Uint8Array<ArrayBuffer>> {
  if (identity && identity.bytes !== expectedBytes) {
    const message = `Published ${file} size ${identity.bytes} disagreed with format size ${expectedBytes}`;
    throw new TerrainAssetError('metadata', file, addressOf(peakId, file, version), message, {
      expectedBytes,
      actualBytes: identity.bytes,
    });
  }
  const { bytes, source } = await boundBytes(peakId, file, version, identity, force);
  log(peakId, file, `${source === 'disk' ? 'disk' : 'net'} ${bytes.length}`);
  return bytes;
}

/** A file of the generation that the identity belongs to. A pack's copy that does not fit is never replaced by the web's. */
async function boundBytes(
  peakId: string,
  file: PackFile,
  version: number,
  identity: PublishedAssetIdentity | null,
  force: boolean,
): Promise<{ bytes: Uint8Array<ArrayBuffer>; source: AssetSource }> {
  const url = addressOf(peakId, file, version);
  if (!identity) throw new TerrainAssetError('metadata', file, url, `Terrain metadata did not bind ${file} to a bake generation`);
  if (force || !(await hasLocal(peakId, file))) {
    return { bytes: await fetchStampedBytes(url, file, identity), source: 'network' };
  }
  if (!matchesIdentity(await localAssetRecord(peakId, file), identity)) {
    throw new TerrainAssetError('metadata', file, url, `Downloaded ${file} is from a different bake generation`, { source: 'disk' });
  }
  const bytes = await localBytes(peakId, file);
  if (!bytes) {
    throw new TerrainAssetError('io', file, url, `Could not read downloaded ${file}`, { source: 'disk', retryable: false });
  }
  assertAssetByteLength(bytes.length, identity.bytes, file, url, 'disk');
  await assertAssetSha256(bytes, identity.sha, file, url, 'disk');
  return { bytes, source: 'disk' };
}
