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

const isComplete = ({ state, percent }: TileProgress): boolean => state === 'complete' || percent >= 100;

/** While a pack is being replaced there are two. */
const packsOf = async (peakId: string): Promise<TilePack[]> =>
  (await tileStore.list()).filter(({ metadata }) => metadata.areaId === peakId);

const withProgress = (packs: readonly TilePack[]): Promise<(TilePack & { progress: TileProgress })[]> =>
  Promise.all(packs.map(async (pack) => ({ ...pack, progress: await tileStore.status(pack.id) })));

export async function tilePackProbe(peakId: string): Promise<TilePackProbe> {
  try {
    const packs = await withProgress(await packsOf(peakId));
    const pack = packs.find(({ progress }) => isComplete(progress)) ?? packs[0];
    if (!pack) return { ok: true, status: null };
    const { bytes, tiles, percent } = pack.progress;
    return { ok: true, status: { bytes, tiles, complete: isComplete(pack.progress), percent, tier: String(pack.metadata.tier) } };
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
  await deleteAll(await packsOf(peakId).catch(() => []));
}

const deleteAll = async (packs: readonly TilePack[]): Promise<void> =>
  void (await Promise.all(packs.map(({ id }) => tileStore.delete(id).catch(() => {}))));

/** A download without signal goes on when there is some; a user who waits for it should know by then. */
const STALLED_MS = 60_000;

/**
 * Brings the peak a tile pack of the given detail around the box. What was stored before stays until the new pack is complete.
 * Null when there was no progress for a minute: the next call goes on from there.
 */
export async function downloadTilePack(
  peakId: string,
  box: Box,
  tier = DEFAULT_TIER,
  onProgress?: (percent: number, bytes: number) => void,
): Promise<TilePackStatus | null> {
  const log = (outcome: string): void => console.log(`[judge] tilepack ${peakId} ${outcome}`);
  const maxZoom = tierMaxZ(tier);
  const stored = await packsOf(peakId).catch(() => []);
  const known = await withProgress(stored).catch(() => []);
  const begun = known.find(({ metadata, progress }) => metadata.tier === tier && !isComplete(progress));

  let finish: (last: TileProgress | null) => void = () => {};
  const finished = new Promise<TileProgress | null>((resolve) => {
    finish = resolve;
  });
  const report = (progress: TileProgress): void => {
    onProgress?.(progress.percent, progress.bytes);
    if (isComplete(progress)) finish(progress);
  };
  const note = (message: string): void => log(`error ${message}`);

  let stalls: ReturnType<typeof setInterval> | undefined;
  try {
    const order = { styleUrl: packStyleUrl, bounds: padBounds(box), minZoom: TILE_MIN_Z, maxZoom, metadata: { areaId: peakId, tier } };
    const id = begun?.id ?? (await tileStore.create(order, report, note));
    if (begun) await tileStore.resume(id, report, note);
    let seen = begun?.progress.tiles ?? 0;
    stalls = setInterval(async () => {
      const progress = await tileStore.status(id).catch(() => null);
      if (!progress || progress.tiles === seen) finish(null);
      seen = progress?.tiles ?? seen;
    }, STALLED_MS);

    const last = await finished;
    if (!last) throw new Error('no progress');
    await deleteAll(stored.filter((pack) => pack.id !== id));
    const { bytes, tiles } = last;
    log(`tier=${tier} tiles=${tiles} bytes=${bytes} z=${TILE_MIN_Z}-${maxZoom}`);
    return { bytes, tiles, complete: true, percent: 100, tier };
  } catch (failure) {
    note(reasonOf(failure));
    return null;
  } finally {
    clearInterval(stalls);
  }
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
