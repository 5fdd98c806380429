import sharp from 'sharp';
import { expect, test } from 'vitest';
import { decodePng } from './png';

const pixels = Buffer.from([255, 0, 0, 255, 0, 0, 0, 0, 10, 20, 30, 255, 255, 0, 0, 255]);
const file = new Uint8Array(
  await sharp(pixels, { raw: { width: 2, height: 2, channels: 4 } })
    .png({ palette: true })
    .toBuffer(),
);

test('reads the pixels of a picture with few colours, transparent ones too', () => {
  const { data, width, height } = decodePng(file);
  expect([width, height, data[3], data[7]]).toEqual([2, 2, 255, 0]);
  expect([...data.slice(8, 12)]).toEqual([10, 20, 30, 255]);
});

test('refuses a damaged file', () => {
  const colourChanged = file.with(Buffer.from(file).indexOf('PLTE') + 4, 99);
  expect(() => decodePng(colourChanged)).toThrow('damaged');
  expect(() => decodePng(file.slice(0, -12))).toThrow();
});
