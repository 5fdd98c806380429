import { expect, it } from 'vitest';
import { hasJpegEnd, jpegDimensions } from './jpeg';

const START = [0xff, 0xd8];
const APP0 = [0xff, 0xe0, 0, 4, 1, 2];
const HUFFMAN_TABLE = [0xff, 0xc4, 0, 6, 0, 0, 0, 0];
/** A frame of 640 × 480 with the given segment length and number of colour components. */
const frame = (marker: number, length: number, components: number) => [
  ...[0xff, marker, 0, length, 8, 1, 224, 2, 128, components],
  ...new Array(length - 8).fill(0),
];

it.each([
  ['baseline', [...START, ...APP0, ...frame(0xc0, 17, 3)], { width: 640, height: 480 }],
  ['progressive, behind a table', [...START, ...HUFFMAN_TABLE, ...frame(0xc2, 17, 3)], { width: 640, height: 480 }],
  ['a length that does not fit the components', [...START, ...frame(0xc0, 14, 3)], null],
  ['cut inside the frame', [...START, ...frame(0xc0, 17, 3).slice(0, 15)], null],
  ['another format', [0x89, 0x50, ...frame(0xc0, 17, 3)], null],
])('reads the size of a JPEG: %s', (_, bytes, size) => {
  expect(jpegDimensions(Uint8Array.from(bytes))).toEqual(size);
});

it('looks for the end marker', () => {
  expect([[0xff, 0xd9], [1, 0xff, 0xd9], [0xd9], [0xff, 0xd9, 0]].map((end) => hasJpegEnd(Uint8Array.from(end)))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});
