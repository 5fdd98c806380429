import { reasonOf } from '@/core/failure';
import { type HttpReply, request } from '@/platform/http';
import { assertAssetByteLength, assertAssetResponse, looksLikeHtml, parseJsonText } from './assetChecks';
import { assertAssetSha256 } from './assetDigest';
import { isTerrainAssetIntegrityError, TerrainAssetError } from './assetError';
import {
  type PublishedAssetIdentity,
  parseTerrainMeta,
  requiredPublishedAssetIdentity,
  type TerrainData,
  terrainFromBytes,
} from './terrainMeta';

export type FetchOrigin = (url: string) => Promise<HttpReply>;

/** Asks every cache on the way for the newest copy. */
export const UNCACHED = { headers: { 'cache-control': 'no-cache' } };

export const fetchUncached: FetchOrigin = (url) => request(url, UNCACHED);

/** The address of one published file of a peak. */
export const terrainUrl = (origin: string, peakId: string, fileName: string): string =>
  `${origin.replace(/\/$/, '')}/terrain/${peakId}/${peakId}.${fileName}`;

/** A peak's terrain from the web: the newest metadata and the heights that it vouches for. */
export async function fetchTerrainAssets(peakId: string, origin: string): Promise<TerrainData> {
  const metaUrl = terrainUrl(origin, peakId, 'meta.json');
  const heightUrl = terrainUrl(origin, peakId, 'height.bin');
  const [value, bytes] = await Promise.all([
    fetchOriginJson(metaUrl, 'meta.json', fetchUncached),
    fetchOriginBytes(heightUrl, 'height.bin'),
  ]);
  const meta = parseTerrainMeta(value, 'meta.json', metaUrl, peakId);
  const published = requiredPublishedAssetIdentity(meta, 'height.bin', 'height.bin', heightUrl);
  return terrainFromBytes(meta, await fetchStampedBytes(heightUrl, 'height.bin', published, bytes), heightUrl);
}

/**
 * The very file that a stamp describes. A cache on the way may hold the one of another generation: what does not fit is asked
 * for again, past the caches. `first` is what came already.
 */
export async function fetchStampedBytes(
  url: string,
  asset: string,
  stamped: PublishedAssetIdentity,
  first?: Uint8Array<ArrayBuffer>,
): Promise<Uint8Array<ArrayBuffer>> {
  const verified = async (bytes: Uint8Array<ArrayBuffer>) => {
    assertAssetByteLength(bytes.length, stamped.bytes, asset, url);
    await assertAssetSha256(bytes, stamped.sha, asset, url);
    return bytes;
  };
  try {
    return await verified(first ?? (await fetchOriginBytes(url, asset)));
  } catch (failure) {
    if (!isTerrainAssetIntegrityError(failure)) throw failure;
    return verified(await fetchOriginBytes(url, asset, fetchUncached));
  }
}

export async function fetchOriginJson(url: string, asset: string, fetchOrigin: FetchOrigin = request): Promise<unknown> {
  return parseJsonText(await fetchBody(url, asset, fetchOrigin, (reply) => reply.text()), asset, url);
}

export async function fetchOriginBytes(url: string, asset: string, fetchOrigin: FetchOrigin = request): Promise<Uint8Array<ArrayBuffer>> {
  const bytes = await fetchBody(url, asset, fetchOrigin, (reply) => reply.bytes());
  const actualBytes = bytes.length;
  if (actualBytes === 0) throw new TerrainAssetError('empty', asset, url, `${asset} was empty`, { actualBytes });
  if (looksLikeHtml(bytes)) throw new TerrainAssetError('html', asset, url, `${asset} contained HTML`, { actualBytes });
  return bytes;
}

async function fetchBody<Body>(
  url: string,
  asset: string,
  fetchOrigin: FetchOrigin,
  read: (reply: HttpReply) => Promise<Body>,
): Promise<Body> {
  const reply = await fetchOrigin(url).catch((failure) => {
    throw new TerrainAssetError('network', asset, url, `Could not fetch ${asset}: ${reasonOf(failure)}`);
  });
  assertAssetResponse(reply.status, reply.ok, reply.header('content-type'), asset, url);
  return read(reply).catch((failure) => {
    throw new TerrainAssetError('network', asset, url, `Could not read ${asset}: ${reasonOf(failure)}`);
  });
}
