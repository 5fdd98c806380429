// fast-png is newer and as quick, but fails on the phone, whose TextDecoder knows only UTF-8, and leaves colours to its caller.
import * as upng from '@pdf-lib/upng';

// Its types name the functions, but its files have them in a default export.
const { decode, toRGBA8 } = (upng as unknown as { default: typeof upng }).default;

/** The first picture of a PNG file, row by row from the top, four bytes a pixel. Throws when the file is damaged. */
export function decodePng(bytes: Uint8Array<ArrayBuffer>): { data: Uint8Array; width: number; height: number } {
  assertUndamaged(bytes);
  const { buffer, byteOffset, byteLength } = bytes;
  const image = decode(buffer.slice(byteOffset, byteOffset + byteLength));
  return { data: new Uint8Array(toRGBA8(image)[0]!), width: image.width, height: image.height };
}

const SIGNATURE_BYTES = 8;
const LAST_CHUNK = 0x49454e44; // "IEND"

/** Compares every chunk with its checksum. The decoder does not: it makes wrong colours of damage, or never comes to an end. */
function assertUndamaged(bytes: Uint8Array): void {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let type = 0;
  for (let at = SIGNATURE_BYTES; type !== LAST_CHUNK; ) {
    const end = at + 8 + view.getUint32(at);
    type = view.getUint32(at + 4);
    if (view.getUint32(end) !== crc32(bytes, at + 4, end)) throw new Error('the PNG file is damaged');
    at = end + 4;
  }
}

function crc32(bytes: Uint8Array, from: number, to: number): number {
  let crc = -1;
  for (let i = from; i < to; i++) crc = CRC_OF_BYTE[(crc ^ bytes[i]!) & 0xff]! ^ (crc >>> 8);
  return ~crc >>> 0;
}

const CRC_OF_BYTE = Int32Array.from({ length: 256 }, (_, byte) => {
  let crc = byte;
  for (let bit = 0; bit < 8; bit++) crc = (crc >>> 1) ^ (crc & 1 ? 0xedb88320 : 0);
  return crc;
});
