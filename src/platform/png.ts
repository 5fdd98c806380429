import * as upng from '@pdf-lib/upng';

// Its types name the functions, but its files have them in a default export.
const { decode, toRGBA8 } = (upng as unknown as { default: typeof upng }).default;

/** The first picture of a PNG file, row by row from the top, four bytes a pixel. */
export function decodePng(bytes: Uint8Array<ArrayBuffer>): { data: Uint8Array; width: number; height: number } {
  const { buffer, byteOffset, byteLength } = bytes;
  const image = decode(buffer.slice(byteOffset, byteOffset + byteLength));
  return { data: new Uint8Array(toRGBA8(image)[0]!), width: image.width, height: image.height };
}
