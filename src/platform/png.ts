import * as UPNG from '@pdf-lib/upng';

/** The first picture of a PNG file, row by row from the top, four bytes a pixel. */
export function decodePng(bytes: Uint8Array<ArrayBuffer>): { data: Uint8Array; width: number; height: number } {
  const { buffer, byteOffset, byteLength } = bytes;
  const image = UPNG.decode(buffer.slice(byteOffset, byteOffset + byteLength));
  return { data: new Uint8Array(UPNG.toRGBA8(image)[0]!), width: image.width, height: image.height };
}
