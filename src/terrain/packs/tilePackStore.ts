import { ORIGIN } from '@/backend/settings';
import { reasonOf } from '@/core/failure';
import type { Box } from '@/core/geo';
import { isRecord } from '@/core/json';
import { DEFAULT_TIER, padBounds, TILE_MAX_Z, TILE_MIN_Z, tierMaxZ } from '@/core/tilePacks';
import { type TilePack, type TileProgress, tileStore } from '@/platform/tileStore';
import { fetchUncached } from '@/terrain/assetFetch';

// The tiles of the 2D map around a peak, kept by the map renderer. A peak has one tile pack at most.

export const PACK_MAX_Z = TILE_MAX_Z;
export const PACK_STYLE_PATH = '/opsmap/native-pack-style.json';
const packStyleUrl = ORIGIN + PACK_STYLE_PATH;

export type TilePackStatus = { bytes: number; tiles: number; complete: boolean; percent: number; tier: string };
/** Without a status the peak has no tile pack; not `ok` means that nobody can say. */
export type TilePackProbe = { ok: false } | { ok: true; status: TilePackStatus | null };

const findPack = async (peakId: string): Promise<TilePack | undefined> =>
  (await tileStore.list()).find(({ metadata }) => metadata.areaId === peakId);

const isComplete = ({ state, percent }: TileProgress): boolean => state === 'complete' || percent >= 100;

export async function tilePackProbe(peakId: string): Promise<TilePackProbe> {
  try {
    const pack = await findPack(peakId);
    if (!pack) return { ok: true, status: null };
    const progress = await tileStore.status(pack.id);
    const { bytes, tiles, percent } = progress;
    return { ok: true, status: { bytes, tiles, complete: isComplete(progress), percent, tier: String(pack.metadata.tier) } };
  } catch {
    return { ok: false };
  }
}

export async function tilePackStatus(peakId: string): Promise<TilePackStatus | null> {
  const probe = await tilePackProbe(peakId);
  return probe.ok ? probe.status : null;
}

/** Never fails: what could not be deleted shows in the next probe. */
export async function deleteTilePack(peakId: string): Promise<void> {
  const pack = await findPack(peakId).catch(() => undefined);
  if (pack) await tileStore.delete(pack.id).catch(() => {});
}

/** Replaces the peak's tile pack by one of the given detail around the box. Null when the download failed. */
export async function downloadTilePack(
  peakId: string,
  box: Box,
  tier = DEFAULT_TIER,
  onProgress?: (percent: number, bytes: number) => void,
): Promise<TilePackStatus | null> {
  await deleteTilePack(peakId);
  const maxZoom = tierMaxZ(tier);
  const log = (outcome: string): void => console.log(`[judge] tilepack ${peakId} ${outcome}`);
  return new Promise((resolve) => {
    let finished = false;
    const finish = (status: TilePackStatus | null, outcome: string): void => {
      if (finished) return;
      finished = true;
      log(outcome);
      resolve(status);
    };
    const order = { styleUrl: packStyleUrl, bounds: padBounds(box), minZoom: TILE_MIN_Z, maxZoom, metadata: { areaId: peakId, tier } };
    const report = (progress: TileProgress): void => {
      const { percent, tiles, bytes } = progress;
      onProgress?.(percent, bytes);
      if (!isComplete(progress)) return;
      const status = { bytes, tiles, complete: true, percent: 100, tier };
      finish(status, `tier=${tier} tiles=${tiles} bytes=${bytes} z=${TILE_MIN_Z}-${maxZoom}`);
    };
    const fail = (message: string): void => finish(null, `error ${message}`);
    tileStore.create(order, report, fail).catch((failure) => fail(reasonOf(failure)));
  });
}

/** Whether the origin publishes the style from which tile packs are made. */
export async function packStyleAvailable(): Promise<{ ok: false } | { ok: true; available: boolean }> {
  try {
    const reply = await fetchUncached(packStyleUrl);
    if (!reply.ok || reply.header('content-type')?.toLowerCase().startsWith('text/html')) return { ok: true, available: false };
    const style = await reply.json();
    return { ok: true, available: isRecord(style) && style.version === 8 && style.sources !== undefined };
  } catch {
    return { ok: false };
  }
}
