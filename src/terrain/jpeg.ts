import { type AssetSource, TerrainAssetError } from './assetError';

/** Width and height from a JPEG's frame header; null when the given part holds no sound one. */
export function jpegDimensions(bytes: Uint8Array): { width: number; height: number } | null {
  if (bytes.length < 4 || bytes[0] !== 0xff || bytes[1] !== 0xd8) return null;
  const uint16 = (at: number): number => (bytes[at]! << 8) | bytes[at + 1]!;
  let at = 2;
  while (at + 9 < bytes.length) {
    if (bytes[at] !== 0xff) {
      at += 1;
      continue;
    }
    const marker = bytes[at + 1]!;
    if (marker >= 0xd0 && marker <= 0xd9) {
      at += 2;
      continue;
    }
    const length = uint16(at + 2);
    const end = at + 2 + length;
    if (length < 2 || end > bytes.length) return null;
    if (isFrame(marker)) {
      const components = bytes[at + 9]!;
      const height = uint16(at + 5);
      const width = uint16(at + 7);
      return components > 0 && length === 8 + 3 * components && width > 0 && height > 0 ? { width, height } : null;
    }
    at = end;
  }
  return null;
}

/** C0 to CF are frame headers, except the tables DHT and DAC and the reserved C8. */
const isFrame = (marker: number): boolean => marker >= 0xc0 && marker <= 0xcf && marker !== 0xc4 && marker !== 0xc8 && marker !== 0xcc;

/** The last two bytes are enough. */
export const hasJpegEnd = (bytes: Uint8Array): boolean => bytes.length >= 2 && bytes.at(-2) === 0xff && bytes.at(-1) === 0xd9;

export function assertAssetDimensions(
  { width, height }: { width: number; height: number },
  expected: readonly [number, number] | undefined,
  asset: string,
  url: string,
  source: AssetSource = 'network',
): void {
  if (!expected || (width === expected[0] && height === expected[1])) return;
  const message = `${asset} was ${width}x${height}; expected ${expected[0]}x${expected[1]}`;
  throw new TerrainAssetError('dimensions', asset, url, message, {
    source,
    expectedDimensions: expected,
    actualDimensions: [width, height],
  });
}
