import { reasonOf } from '@/core/failure';
import { type AssetSource, TerrainAssetError } from './assetError';

const HTML_OPENINGS = ['<!doctype html', '<html', '<head', '<body'];
const HTML_WINDOW = 24;
const BLANKS: readonly number[] = [0x20, 0x09, 0x0a, 0x0d];

/** The published part of a SHA-256: 16 to 64 hexadecimal digits. */
export const isShaPrefix = (value: unknown): value is string => typeof value === 'string' && /^[0-9a-f]{16,64}$/i.test(value);

/** The media type of a content-type header, without its parameters. */
export const mediaTypeOf = (contentType: string | null): string => (contentType ?? '').split(';', 1)[0]!.trim().toLowerCase();

/** Whether a media type fits a file, told by the file's ending. */
export function mediaTypeFits(fileName: string, mediaType: string): boolean {
  if (fileName.endsWith('.json')) return mediaType === 'application/json' || mediaType.endsWith('+json');
  if (/\.jpe?g$/.test(fileName)) return mediaType === 'image/jpeg' || mediaType === 'image/jpg';
  if (fileName.endsWith('.png')) return mediaType === 'image/png';
  return mediaType === 'application/octet-stream' || mediaType === 'binary/octet-stream';
}

/** Accepts a successful reply of the type that the asset's ending asks for. */
export function assertAssetResponse(status: number, ok: boolean, contentType: string | null, asset: string, url: string): void {
  if (!ok) {
    const retryable = status === 408 || status === 429 || status >= 500;
    throw new TerrainAssetError('http', asset, url, `${asset} returned HTTP ${status}`, { status, retryable });
  }
  const mediaType = mediaTypeOf(contentType);
  if (mediaType === 'text/html') {
    throw new TerrainAssetError('content-type', asset, url, `${asset} returned HTML`, { status, contentType });
  }
  if (!mediaTypeFits(asset, mediaType)) {
    const message = `${asset} returned unexpected content type ${contentType ?? '(missing)'}`;
    throw new TerrainAssetError('content-type', asset, url, message, { status, contentType });
  }
}

/** A web page served in place of a file, whatever its declared type. */
export function looksLikeHtml(bytes: Uint8Array): boolean {
  let start = bytes[0] === 0xef && bytes[1] === 0xbb && bytes[2] === 0xbf ? 3 : 0;
  while (start < bytes.length && BLANKS.includes(bytes[start]!)) start++;
  const opening = String.fromCharCode(...bytes.subarray(start, start + HTML_WINDOW)).toLowerCase();
  return HTML_OPENINGS.some((tag) => opening.startsWith(tag));
}

/** The beginning of a text in the form that `looksLikeHtml` reads. */
export const textBytes = (text: string): Uint8Array => Uint8Array.from(text.slice(0, HTML_WINDOW), (char) => char.charCodeAt(0));

export function parseJsonText(text: string, asset: string, url: string, source: AssetSource = 'network'): unknown {
  if (!text.trim()) throw new TerrainAssetError('empty', asset, url, `${asset} was empty`, { source });
  if (looksLikeHtml(textBytes(text))) throw new TerrainAssetError('html', asset, url, `${asset} contained HTML`, { source });
  try {
    return JSON.parse(text);
  } catch (failure) {
    throw new TerrainAssetError('json', asset, url, `${asset} was not valid JSON: ${reasonOf(failure)}`, { source });
  }
}

export function parseJsonBytes(bytes: Uint8Array, asset: string, url: string, source: AssetSource = 'network'): unknown {
  if (bytes.length === 0) throw new TerrainAssetError('empty', asset, url, `${asset} was empty`, { source, actualBytes: 0 });
  if (looksLikeHtml(bytes)) throw new TerrainAssetError('html', asset, url, `${asset} contained HTML`, { source });
  let text: string;
  try {
    text = new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    throw new TerrainAssetError('json', asset, url, `${asset} was not valid UTF-8 JSON`, { source });
  }
  return parseJsonText(text, asset, url, source);
}

export function assertAssetByteLength(
  actualBytes: number,
  expectedBytes: number | undefined,
  asset: string,
  url: string,
  source: AssetSource = 'network',
): void {
  if (expectedBytes === undefined || expectedBytes === actualBytes) return;
  const message = `${asset} had ${actualBytes} bytes; expected ${expectedBytes}`;
  throw new TerrainAssetError('length', asset, url, message, { source, expectedBytes, actualBytes });
}
