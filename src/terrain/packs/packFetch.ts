import { ORIGIN } from '@/backend/settings';
import { reasonOf } from '@/core/failure';
import { files } from '@/platform/files';
import { assertAssetByteLength, parseJsonText } from '@/terrain/assetChecks';
import { assertAssetSha256 } from '@/terrain/assetDigest';
import { terrainUrl, UNCACHED } from '@/terrain/assetFetch';
import { assertSameReachClusters, expectedReachBytes, parseReachMeta, parseReachMetaV2 } from '@/terrain/reach/reach';
import { expectedHeightBytes, parseTerrainMetaText, requiredPublishedAssetIdentity } from '@/terrain/terrainMeta';
import { ABSENT, partPath } from './packCommit';
import { ATOMIC_GROUP, isAtomic, isDeclaredOnly, type PackFile, type PackFileRecord, type PackStamp, sniffAsset } from './packFiles';
import { packPath } from './packStore';

/** One download of one peak. Its files are staged beside the stored ones, which stay readable until all are here. */
export type PackRun = {
  peakId: string;
  /** The generation that files are tested against: the published one, then that of the staged metadata. */
  stamp: PackStamp | null;
  fetched: { [File in PackFile]?: PackFileRecord | null };
  /** Requests in a row to which no whole answer came. */
  unanswered: number;
};

/** Each silence takes up to a minute. After two of them nobody can be expected to answer the rest. */
const MOST_UNANSWERED = 2;

/** Stages a file and verifies it. Null when nothing usable came: then the stored copy is to stay. */
export async function fetchPackFile(run: PackRun, file: PackFile): Promise<PackFileRecord | null> {
  const { peakId, stamp } = run;
  const identity = stamp?.files[file];
  // Only a known stamp can tell an unpublished file from a server that is out of order.
  const isUnpublished = stamp !== null && !identity && !isAtomic(file);
  if (isDeclaredOnly(file) && !identity) return isUnpublished ? ABSENT : null;
  const url = file === 'osm.json' ? `${ORIGIN}/osm/${peakId}.osm.json` : terrainUrl(ORIGIN, peakId, file);
  const path = partPath(peakId, file);
  try {
    assertWorthAsking(run, file);
    run.unanswered += 1;
    const reply = await files.download(url, path, UNCACHED);
    run.unanswered = 0;
    if (reply.status !== 200) throw new Error(`HTTP ${reply.status}`);
    const bytes = files.size(path);
    const verdict = sniffAsset(file, reply.header('content-type'), await files.readRange(path, 0, 16), bytes, identity?.bytes);
    if (verdict === 'html' && isUnpublished) return ABSENT;
    if (verdict !== 'ok') throw new Error(`the reply is ${verdict}`);
    assertFitsRun(run, file, bytes);
    if (identity) await assertAssetSha256(files.readBytes(path), identity.sha, file, url);
    return { bytes, state: 'ok', ...(identity && { sha: identity.sha }) };
  } catch (failure) {
    console.log(`[judge] pack ${peakId}.${file} not taken: ${reasonOf(failure)}`);
    return null;
  }
}

/** The files of the terrain group count only together, and each only with the metadata's word for it. */
function assertWorthAsking({ stamp, fetched, unanswered }: PackRun, file: PackFile): void {
  if (unanswered >= MOST_UNANSWERED) throw new Error('nobody answers');
  if (!isAtomic(file) || file === 'meta.json') return;
  const missing = ATOMIC_GROUP.find((other) => fetched[other] === null);
  if (missing) throw new Error(`${missing} is missing`);
  if (!stamp?.files[file]) throw new Error(`Terrain metadata did not bind ${file} to a bake generation`);
}

/** Files that describe the terrain or depend on it must agree with the others that this run would leave on the phone. */
function assertFitsRun({ peakId, fetched }: PackRun, file: PackFile, bytes: number): void {
  const read = (wanted: PackFile): string => {
    const isStaged = wanted === file || fetched[wanted]?.state === 'ok';
    return files.readText(isStaged ? partPath(peakId, wanted) : packPath(peakId, wanted));
  };
  const meta = () => parseTerrainMetaText(read('meta.json'), 'meta.json', 'meta.json', peakId);
  const reach = () => parseReachMeta(parseJsonText(read('reach.meta.json'), 'reach.meta.json', 'reach.meta.json'));
  const reachV2 = () => parseReachMetaV2(parseJsonText(read('reach.meta.v2.json'), 'reach.meta.v2.json', 'reach.meta.v2.json'));

  if (file === 'meta.json') requiredPublishedAssetIdentity(meta(), 'height.bin', file, file);
  if (file === 'height.bin') assertAssetByteLength(bytes, expectedHeightBytes(meta()), file, file);
  if (file === 'reach.meta.json') reach();
  if (file === 'reach.meta.v2.json') assertSameReachClusters(reach(), reachV2());
  if (file === 'reach.bc.skin.bin' || file === 'reach.bc.climb.bin') {
    assertAssetByteLength(bytes, expectedReachBytes(meta(), reach()), file, file);
  }
  if (file === 'reach.bc.push.bin' || file === 'reach.bc.maxslope.bin') {
    assertAssetByteLength(bytes, expectedReachBytes(meta(), reachV2()), file, file);
  }
}
