import { reasonOf } from '@/core/failure';

export type AssetErrorCode =
  | 'network'
  | 'http'
  | 'content-type'
  | 'empty'
  | 'html'
  | 'json'
  | 'metadata'
  | 'length'
  | 'integrity'
  | 'io'
  | 'unpublished'
  | 'dimensions'
  | 'format';

/** Where the bytes came from: the web, or the phone's own storage. */
export type AssetSource = 'network' | 'disk';

type Details = {
  source?: AssetSource;
  status?: number;
  contentType?: string | null;
  expectedBytes?: number;
  actualBytes?: number;
  expectedDimensions?: readonly [number, number];
  actualDimensions?: readonly [number, number];
  expectedSha256?: string;
  actualSha256?: string;
  retryable?: boolean;
};

/** Why a peak's terrain file could not be used. `asset` names the file, `url` the place it was to come from. */
export class TerrainAssetError extends Error {
  override readonly name = 'TerrainAssetError';
  readonly source: AssetSource;
  readonly status?: number;
  readonly contentType?: string | null;
  readonly expectedBytes?: number;
  readonly actualBytes?: number;
  readonly expectedDimensions?: readonly [number, number];
  readonly actualDimensions?: readonly [number, number];
  readonly expectedSha256?: string;
  readonly actualSha256?: string;
  /** Whether the same request may succeed later. */
  readonly retryable: boolean;

  constructor(
    readonly code: AssetErrorCode,
    readonly asset: string,
    readonly url: string,
    message: string,
    details: Details = {},
  ) {
    super(message);
    this.source = details.source ?? 'network';
    this.status = details.status;
    this.contentType = details.contentType;
    this.expectedBytes = details.expectedBytes;
    this.actualBytes = details.actualBytes;
    this.expectedDimensions = details.expectedDimensions;
    this.actualDimensions = details.actualDimensions;
    this.expectedSha256 = details.expectedSha256;
    this.actualSha256 = details.actualSha256;
    this.retryable = details.retryable ?? (code === 'network' || code === 'io');
  }
}

export const isTerrainAssetError = (failure: unknown): failure is TerrainAssetError => failure instanceof TerrainAssetError;

const OUT_OF_REACH: readonly AssetErrorCode[] = ['network', 'http', 'io', 'unpublished'];

/** True when the data itself is damaged or mismatched, false when it is merely out of reach. */
export function isTerrainAssetIntegrityError(failure: unknown): boolean {
  if (!isTerrainAssetError(failure)) return false;
  return !OUT_OF_REACH.includes(failure.code) || (failure.code === 'io' && failure.source === 'disk');
}

/** True when the phone's own copy can't be used. Only a new download mends that. */
export const isStoredCopyDamaged = (failure: unknown): boolean => isTerrainAssetError(failure) && failure.source === 'disk';

/** Brings any failure into the one form that screens read. */
export function asTerrainAssetError(failure: unknown, asset: string, url: string): TerrainAssetError {
  if (isTerrainAssetError(failure)) return failure;
  return new TerrainAssetError('io', asset, url, `Could not load ${asset}: ${reasonOf(failure)}`);
}
