import { TerrainAssetError } from '@/terrain/assetError';
import { hasLocalAssets, reachMetaAsset, reachMetaV2Asset, requiredAssetBytes, terrainMetaAsset } from '@/terrain/terrainAssets';
import { assertPublishedFiles, publishedAssetIdentity, requiredPublishedAssetIdentity, type TerrainMeta } from '@/terrain/terrainMeta';
import { assertSameReachClusters, expectedReachBytes, REACH_FILES, REACH_VER, type ReachField } from './reach';

const ASSET = 'reach assets';

/** The peak's published return field, if it belongs to the very terrain that is loaded. */
export async function fetchReachField(areaId: string, meta: TerrainMeta): Promise<ReachField> {
  const url = `terrain:${areaId}:reach`;
  if (meta.id !== areaId) {
    const message = `Reach assets for ${areaId} cannot be interpreted with terrain metadata for ${meta.id}`;
    throw new TerrainAssetError('metadata', ASSET, url, message);
  }
  assertPublishedFiles(meta, REACH_FILES, ASSET, url);
  const identityOf = (file: (typeof REACH_FILES)[number]) => requiredPublishedAssetIdentity(meta, file, ASSET, url);
  REACH_FILES.forEach(identityOf);

  const isLocal = await hasLocalAssets(areaId, REACH_FILES);
  if (!isLocal) await assertStillPublished(areaId, meta, url);
  const [v1, v2] = await Promise.all([
    reachMetaAsset(areaId, REACH_VER, identityOf('reach.meta.json'), !isLocal),
    reachMetaV2Asset(areaId, REACH_VER, identityOf('reach.meta.v2.json'), !isLocal),
  ]);
  assertSameReachClusters(v1, v2, 'reach.meta.v2.json', url, isLocal ? 'disk' : 'network');
  const bytes = expectedReachBytes(meta, v2, 'reach.bc.skin.bin');
  const plane = (file: (typeof REACH_FILES)[number]) => requiredAssetBytes(areaId, file, bytes, REACH_VER, identityOf(file), !isLocal);
  const [skin, climb, push, maxslope] = await Promise.all([
    plane('reach.bc.skin.bin'),
    plane('reach.bc.climb.bin'),
    plane('reach.bc.push.bin'),
    plane('reach.bc.maxslope.bin'),
  ]);
  console.log(`[reach] field ${areaId} clusters=${v2.clusters.length} bytes=${bytes}x4 v2=${v2.v}`);
  return { meta: v2, skin, climb, push, maxslope };
}

/** The web has one generation only: the loaded terrain must be of it. */
async function assertStillPublished(areaId: string, meta: TerrainMeta, url: string): Promise<void> {
  const current = await terrainMetaAsset(areaId, true);
  const isSame = REACH_FILES.every((file) => {
    const [loaded, published] = [publishedAssetIdentity(meta, file), publishedAssetIdentity(current, file)];
    return loaded?.sha === published?.sha && loaded?.bytes === published?.bytes;
  });
  if (isSame && meta.pack?.stampedAt === current.pack?.stampedAt) return;
  const message = `Current reach assets do not belong to the loaded terrain generation for ${areaId}`;
  throw new TerrainAssetError('metadata', ASSET, url, message);
}
