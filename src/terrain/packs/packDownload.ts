import { ORIGIN } from '@/backend/settings';
import { files } from '@/platform/files';
import { isTerrainAssetError } from '@/terrain/assetError';
import { fetchOriginJson, fetchUncached, terrainUrl } from '@/terrain/assetFetch';
import { parseTerrainMeta, parseTerrainMetaText } from '@/terrain/terrainMeta';
import { type Fetched, partPath, removeStaged, settleFiles } from './packCommit';
import { fetchPackFile, type PackRun } from './packFetch';
import {
  isAtomic,
  matchesIdentity,
  PACK_FILES,
  PACK_VER,
  type PackFile,
  type PackFileRecord,
  type PackManifest,
  type PackStamp,
  type PackUpdate,
  packHasTerrain,
  packUpdate,
  stampOf,
} from './packFiles';
import {
  beginCommit,
  finishCommit,
  ignoreFailure,
  markerPath,
  packDir,
  packError,
  packManifest,
  packPath,
  readManifest,
  removePack,
  updateInProgress,
} from './packStore';

const running = new Set<string>();

/**
 * Downloads or updates a peak's offline pack. A file that cannot be had leaves the stored copy in place and is no failure;
 * the terrain and its return files change together or not at all.
 */
export async function downloadArea(peakId: string, onProgress?: (done: number, total: number) => void): Promise<PackManifest> {
  if (running.has(peakId)) throw packError(packDir(peakId), `An offline pack update for ${peakId} is already running`);
  running.add(peakId);
  try {
    return await download(peakId, onProgress);
  } finally {
    removeStaged(peakId);
    running.delete(peakId);
  }
}

async function download(peakId: string, onProgress?: (done: number, total: number) => void): Promise<PackManifest> {
  const interrupted = updateInProgress(peakId);
  const prior = await readManifest(peakId);
  ignoreFailure(() => files.makeDir(packDir(peakId)));
  const first = await platformStamp(peakId);

  const run: PackRun = { peakId, stamp: first.ok ? first.stamp : null, fetched: {}, unanswered: first.ok ? 0 : 1 };
  for (const [i, file] of PACK_FILES.entries()) {
    run.fetched[file] = await fetchPackFile(run, file);
    if (interrupted && isAtomic(file) && !run.fetched[file]) {
      const message = `Interrupted offline pack ${peakId} needs a complete terrain and reach download before recovery`;
      throw packError(markerPath(peakId), message, true);
    }
    if (file === 'meta.json' && run.fetched[file]) run.stamp = stampIn(partPath(peakId, 'meta.json'), peakId);
    onProgress?.(i + 1, PACK_FILES.length);
  }
  const last = run.stamp ? await platformStamp(peakId) : first;
  const stored = prior?.files['meta.json']?.state === 'ok' ? storedStamp(peakId) : null;

  beginCommit(peakId);
  const { records, groupCommitted } = await settleFiles(peakId, prior, run.fetched as Fetched, { fresh: run.stamp, stored });
  const isCurrent =
    groupCommitted && isStampOf(run.stamp, records) && isSameStamp(last, run.stamp) && (!first.ok || isSameStamp(first, run.stamp));
  // An update that brought no new terrain leaves the pack as current or as old as it was.
  const stampedAt = isCurrent ? run.stamp?.stampedAt : groupCommitted ? undefined : prior?.stampedAt;
  const hasTerrain = packHasTerrain({ files: records });
  const terrainStampedAt = hasTerrain ? (groupCommitted ? run.stamp?.stampedAt : prior?.terrainStampedAt) : undefined;
  const manifest = { v: PACK_VER, savedAt: new Date().toISOString(), stampedAt, terrainStampedAt, files: records };
  await finishCommit(peakId, manifest);

  logRun(peakId, records, stampedAt ?? (run.stamp ? 'moved-mid-download' : first.ok ? 'none-published' : 'unreachable'));
  return manifest;
}

/** Every file but the metadata itself is the stamped one, or not stored where the stamp lists none. */
const isStampOf = (stamp: PackStamp | null, records: Record<PackFile, PackFileRecord>): boolean =>
  stamp !== null &&
  PACK_FILES.every((file) => {
    if (file === 'meta.json') return true;
    return stamp.files[file] ? matchesIdentity(records[file], stamp.files[file]) : records[file].state === 'absent';
  });

const isSameStamp = (answer: StampAnswer, stamp: PackStamp | null): boolean => answer.ok && answer.stamp?.stampedAt === stamp?.stampedAt;

function logRun(peakId: string, records: Record<PackFile, PackFileRecord>, stamp: string): void {
  const all = Object.values(records);
  const count = (state: PackFileRecord['state']): number => all.filter((record) => record.state === state).length;
  const mb = all.reduce((sum, { bytes }) => sum + bytes, 0) / 1_048_576;
  console.log(
    `[judge] pack ${peakId} ok=${count('ok')} absent=${count('absent')} failed=${count('failed')} mb=${mb.toFixed(1)} stamp=${stamp}`,
  );
}

const stampIn = (metaPath: string, peakId: string): PackStamp | null =>
  stampOf(parseTerrainMetaText(files.readText(metaPath), 'meta.json', metaPath, peakId));

/** The stamp inside the stored metadata; null when that is damaged or cannot be read. */
function storedStamp(peakId: string): PackStamp | null {
  try {
    return stampIn(packPath(peakId, 'meta.json'), peakId);
  } catch {
    return null;
  }
}

/** `ok` is false when the origin could not be reached; without a stamp the peak publishes none. */
export type StampAnswer = { ok: false } | { ok: true; stamp: PackStamp | null };

export async function platformStamp(peakId: string): Promise<StampAnswer> {
  const url = terrainUrl(ORIGIN, peakId, 'meta.json');
  try {
    const value = await fetchOriginJson(url, 'meta.json', fetchUncached);
    return { ok: true, stamp: stampOf(parseTerrainMeta(value, 'meta.json', url, peakId)) };
  } catch (failure) {
    const isOutOfReach = isTerrainAssetError(failure) && (failure.code === 'network' || failure.code === 'http');
    return isOutOfReach ? { ok: false } : { ok: true, stamp: null };
  }
}

/** What has changed since the pack was stored; null without a pack or without signal. */
export async function checkUpdate(peakId: string): Promise<PackUpdate | null> {
  const manifest = await packManifest(peakId);
  if (!manifest) return null;
  const published = await platformStamp(peakId);
  return published.ok ? packUpdate(manifest, published.stamp) : null;
}

/** Removes a peak's pack. */
export async function evictArea(peakId: string): Promise<void> {
  if (running.has(peakId)) throw packError(packDir(peakId), `Cannot remove ${peakId} while its offline pack update is running`);
  removePack(peakId);
}
