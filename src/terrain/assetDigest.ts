import { reasonOf } from '@/core/failure';
import { sha256Hex } from '@/platform/digest';
import { isShaPrefix } from './assetChecks';
import { type AssetSource, TerrainAssetError } from './assetError';

/** Requires that the digest of the bytes begins with the published digits. */
export async function assertAssetSha256(
  bytes: Uint8Array,
  publishedSha: string,
  asset: string,
  url: string,
  source: AssetSource = 'network',
): Promise<void> {
  if (!isShaPrefix(publishedSha)) {
    const message = `${asset} published an invalid SHA-256 identity`;
    throw new TerrainAssetError('metadata', asset, url, message, { source, expectedSha256: publishedSha });
  }
  const expectedSha256 = publishedSha.toLowerCase();
  let actualSha256: string;
  try {
    actualSha256 = (await sha256Hex(bytes)).toLowerCase();
  } catch (failure) {
    throw new TerrainAssetError('io', asset, url, `Could not hash ${asset}: ${reasonOf(failure)}`, { source, expectedSha256 });
  }
  if (!/^[0-9a-f]{64}$/.test(actualSha256)) {
    const message = `${asset} hashing returned an invalid SHA-256 digest`;
    throw new TerrainAssetError('io', asset, url, message, { source, expectedSha256, actualSha256, retryable: false });
  }
  if (!actualSha256.startsWith(expectedSha256)) {
    const message = `${asset} did not match its published SHA-256 identity`;
    throw new TerrainAssetError('integrity', asset, url, message, { source, expectedSha256, actualSha256 });
  }
}
