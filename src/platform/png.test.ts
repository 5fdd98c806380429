import sharp from 'sharp';
import { expect, test } from 'vitest';
import { decodePng } from './png';

test('reads the pixels of a picture with few colours, transparent ones too', async () => {
  const pixels = Buffer.from([255, 0, 0, 255, 0, 0, 0, 0, 10, 20, 30, 255, 255, 0, 0, 255]);
  const file = await sharp(pixels, { raw: { width: 2, height: 2, channels: 4 } })
    .png({ palette: true })
    .toBuffer();
  const { data, width, height } = decodePng(new Uint8Array(file));
  expect([width, height, data[3], data[7]]).toEqual([2, 2, 255, 0]);
  expect([...data.slice(8, 12)]).toEqual([10, 20, 30, 255]);
});
