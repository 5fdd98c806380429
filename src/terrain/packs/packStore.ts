import { reasonOf } from '@/core/failure';
import { fieldsOf, isRecord } from '@/core/json';
import { files } from '@/platform/files';
import { assertAssetByteLength } from '@/terrain/assetChecks';
import { assertAssetSha256 } from '@/terrain/assetDigest';
import { TerrainAssetError } from '@/terrain/assetError';
import { parseTerrainMetaText, requiredPublishedAssetIdentity, type TerrainData, terrainFromBytes } from '@/terrain/terrainMeta';
import { legacyManifest, matchesIdentity, type PackFile, type PackFileRecord, type PackManifest, packHasTerrain } from './packFiles';

// A peak's offline pack is a directory with the pack's files and a manifest, pack.json, that says which of them count.
// While files are being replaced a marker lies beside them; it outlives a crash, and as long as it is there nothing of the
// pack is used, since the files may be of two generations.

export const packDir = (peakId: string): string => `${files.documentDir}offline/${peakId}/`;
export const packPath = (peakId: string, file: PackFile): string => packDir(peakId) + file;
const manifestPath = (peakId: string): string => `${packDir(peakId)}pack.json`;
export const markerPath = (peakId: string): string => `${packDir(peakId)}.update-in-progress`;

const manifests = new Map<string, PackManifest | null>();
const blocked = new Map<string, boolean>();

/** Whether files of the pack are being replaced, or were when the app was stopped. */
export function updateInProgress(peakId: string): boolean {
  const known = blocked.get(peakId);
  if (known !== undefined) return known;
  try {
    const found = files.exists(markerPath(peakId));
    blocked.set(peakId, found);
    return found;
  } catch {
    // Unknown for now: better no pack than one of two generations.
    return true;
  }
}

/** The pack's manifest; null without a usable pack. */
export const packManifest = (peakId: string): Promise<PackManifest | null> => readManifest(peakId).catch(() => null);

/** As `packManifest`, but a manifest that is there and cannot be read is a failure: a writer must not take it for no pack. */
export async function readManifest(peakId: string): Promise<PackManifest | null> {
  if (updateInProgress(peakId)) return null;
  const known = manifests.get(peakId);
  if (known !== undefined) return known;
  const manifest = storedManifest(peakId) ?? (await manifestOfOldPack(peakId));
  if (updateInProgress(peakId)) return null;
  manifests.set(peakId, manifest);
  return manifest;
}

function storedManifest(peakId: string): PackManifest | null {
  let text: string;
  try {
    if (!files.exists(manifestPath(peakId))) return null;
    text = files.readText(manifestPath(peakId));
  } catch (failure) {
    throw packError(manifestPath(peakId), `Could not read the offline pack of ${peakId}: ${reasonOf(failure)}`);
  }
  const manifest = fieldsOf(text);
  return isRecord(manifest.files) && typeof manifest.savedAt === 'string' ? (manifest as PackManifest) : null;
}

async function manifestOfOldPack(peakId: string): Promise<PackManifest | null> {
  const sizeOf = (file: PackFile): number => (files.exists(packPath(peakId, file)) ? files.size(packPath(peakId, file)) : 0);
  const sizes = { 'meta.json': sizeOf('meta.json'), 'height.bin': sizeOf('height.bin'), 'features.json': sizeOf('features.json') };
  if (sizes['meta.json'] === 0 || sizes['height.bin'] === 0) return null;
  const { modifiedMs } = await files.info(packPath(peakId, 'height.bin'));
  return legacyManifest(sizes, new Date(modifiedMs).toISOString());
}

/** The manifest's word on one file. */
export const localAssetRecord = async (peakId: string, file: PackFile): Promise<PackFileRecord | null> =>
  (await packManifest(peakId))?.files[file] ?? null;

export const hasLocal = async (peakId: string, file: PackFile): Promise<boolean> => (await localAssetRecord(peakId, file))?.state === 'ok';

export const localAssetUri = async (peakId: string, file: PackFile): Promise<string | null> =>
  (await hasLocal(peakId, file)) ? packPath(peakId, file) : null;

export const localBytes = (peakId: string, file: PackFile): Promise<Uint8Array<ArrayBuffer> | null> =>
  readLocal(peakId, file, files.readBytes);

export const localJson = (peakId: string, file: PackFile): Promise<unknown> =>
  readLocal(peakId, file, (path): unknown => JSON.parse(files.readText(path)));

async function readLocal<Content>(peakId: string, file: PackFile, read: (path: string) => Content): Promise<Content | null> {
  const path = await localAssetUri(peakId, file);
  if (!path) return null;
  try {
    const content = read(path);
    return updateInProgress(peakId) ? null : content;
  } catch {
    return null;
  }
}

/**
 * Whether the pack is where the peak's terrain comes from. Heights without a recorded digest are those of an old pack, which
 * cannot be verified and so never load.
 */
export async function isDownloaded(peakId: string): Promise<boolean> {
  const manifest = await packManifest(peakId);
  return packHasTerrain(manifest) && manifest?.files['height.bin']?.sha !== undefined;
}

/** Whether the pack holds terrain that fails its check, as after a fault of the phone's storage. */
export async function isTerrainDamaged(peakId: string): Promise<boolean> {
  if (!(await isDownloaded(peakId))) return false;
  return localTerrain(peakId).then(
    () => false,
    () => true,
  );
}

/** The pack's terrain, verified again. */
export async function localTerrain(peakId: string): Promise<TerrainData> {
  const manifest = await packManifest(peakId);
  assertUnblocked(peakId);
  const metaPath = packPath(peakId, 'meta.json');
  const heightPath = packPath(peakId, 'height.bin');
  const metaText = readOrFail('meta.json', metaPath, files.readText);
  const bytes = readOrFail('height.bin', heightPath, files.readBytes);
  const meta = parseTerrainMetaText(metaText, 'meta.json', metaPath, peakId, 'disk');
  if (!manifest) throw blockedError(peakId);

  const published = requiredPublishedAssetIdentity(meta, 'height.bin', 'height.bin', heightPath, 'disk');
  const mismatch = (message: string): TerrainAssetError =>
    new TerrainAssetError('metadata', 'height.bin', heightPath, message, { source: 'disk' });
  const { terrainStampedAt } = manifest;
  if (terrainStampedAt && meta.pack?.stampedAt && terrainStampedAt !== meta.pack.stampedAt) {
    throw mismatch('Downloaded terrain metadata and manifest identify different bake generations');
  }
  if (!matchesIdentity(manifest.files['height.bin'], published)) {
    throw mismatch('Downloaded height.bin does not match the terrain metadata identity');
  }
  assertAssetByteLength(bytes.length, published.bytes, 'height.bin', heightPath, 'disk');
  await assertAssetSha256(bytes, published.sha, 'height.bin', heightPath, 'disk');
  assertUnblocked(peakId);
  return terrainFromBytes(meta, bytes, heightPath, 'disk');
}

function readOrFail<Content>(file: PackFile, path: string, read: (path: string) => Content): Content {
  try {
    return read(path);
  } catch (failure) {
    const message = `Could not read downloaded ${file}: ${reasonOf(failure)}`;
    throw new TerrainAssetError('io', file, path, message, { source: 'disk', retryable: false });
  }
}

function assertUnblocked(peakId: string): void {
  if (updateInProgress(peakId)) throw blockedError(peakId);
}

function blockedError(peakId: string): TerrainAssetError {
  const message = 'Downloaded terrain is unavailable while an interrupted pack update is unresolved';
  return new TerrainAssetError('io', 'terrain', markerPath(peakId), message, { source: 'disk', retryable: false });
}

/** From here until `finishCommit` has succeeded nobody reads the pack, also after a restart. */
export function beginCommit(peakId: string): void {
  const wasClear = blocked.get(peakId) === false;
  blocked.set(peakId, true);
  manifests.delete(peakId);
  try {
    files.writeText(markerPath(peakId), JSON.stringify({ v: 1, startedAt: new Date().toISOString() }));
  } catch (failure) {
    blocked.delete(peakId);
    // The marker of an earlier, interrupted commit has to stay.
    if (wasClear) ignoreFailure(() => files.delete(markerPath(peakId)));
    throw packError(markerPath(peakId), `Could not begin the offline pack commit: ${reasonOf(failure)}`);
  }
}

export async function finishCommit(peakId: string, manifest: PackManifest): Promise<void> {
  const staged = `${manifestPath(peakId)}.part`;
  try {
    files.writeText(staged, JSON.stringify(manifest));
    await files.move(staged, manifestPath(peakId));
    files.delete(markerPath(peakId));
  } catch (failure) {
    throw packError(markerPath(peakId), `Could not finish the offline pack commit: ${reasonOf(failure)}`);
  }
  manifests.set(peakId, manifest);
  blocked.set(peakId, false);
}

/** Removes the pack with all it holds. */
export function removePack(peakId: string): void {
  const dir = packDir(peakId);
  try {
    // Without its manifest the pack no longer counts, should the rest be cut short.
    files.delete(manifestPath(peakId));
    files.deleteDir(dir);
    if (files.exists(dir)) throw new Error('the directory is still there');
  } catch (failure) {
    throw packError(dir, `Could not remove the offline pack of ${peakId}: ${reasonOf(failure)}`);
  } finally {
    manifests.delete(peakId);
    blocked.delete(peakId);
  }
}

export const packError = (url: string, message: string, retryable = false): TerrainAssetError =>
  new TerrainAssetError('io', 'offline pack', url, message, { source: 'disk', retryable });

export function ignoreFailure(action: () => void): void {
  try {
    action();
  } catch {
    // The caller can go on without it.
  }
}
