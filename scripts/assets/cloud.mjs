// Draws the cloud of which the sky over the mountains is made: node scripts/assets/cloud.mjs
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';

const SIZE_PX = 256;

/** A number from 0 to 1 for each corner of a grid. */
const corner = (x, y, salt) => {
  const n = Math.imul(Math.imul(x, 374761393) ^ Math.imul(y, 668265263) ^ salt, 1274126177);
  return ((n ^ (n >>> 15)) >>> 0) / 2 ** 32;
};
const smooth = (t) => t * t * (3 - 2 * t);

function noise(x, y, salt) {
  const [column, row] = [Math.floor(x), Math.floor(y)];
  const [u, v] = [smooth(x - column), smooth(y - row)];
  const upper = corner(column, row, salt) * (1 - u) + corner(column + 1, row, salt) * u;
  const lower = corner(column, row + 1, salt) * (1 - u) + corner(column + 1, row + 1, salt) * u;
  return upper * (1 - v) + lower * v;
}

/** Large billows with smaller ones on them, each layer turned against the last so that no grid shows. */
function billows(x, y) {
  let height = 0;
  for (let octave = 0, scale = 2.6, weight = 0.5; octave < 6; octave++, scale *= 2.03, weight *= 0.55) {
    const [sin, cos] = [Math.sin(1.1 * octave + 0.4), Math.cos(1.1 * octave + 0.4)];
    height += weight * (1 - Math.abs(2 * noise((x * cos - y * sin) * scale + 9, (x * sin + y * cos) * scale + 9, octave + 11) - 1));
  }
  return height;
}

const pixels = Buffer.alloc(4 * SIZE_PX * SIZE_PX, 255);
for (let i = 0; i < SIZE_PX * SIZE_PX; i++) {
  const x = ((i % SIZE_PX) + 0.5) / SIZE_PX;
  const y = (Math.floor(i / SIZE_PX) + 0.5) / SIZE_PX;
  const out = 2 * Math.hypot(x - 0.5, y - 0.5);
  const dense = Math.max(0, Math.min(1, (0.82 - 1.25 * out ** 1.4 + 1.5 * (billows(x, y) - 0.6)) / 1.05));
  pixels[4 * i + 3] = Math.round(255 * smooth(dense) * smooth(Math.max(0, Math.min(1, (1 - out) / 0.18))));
}
await sharp(pixels, { raw: { width: SIZE_PX, height: SIZE_PX, channels: 4 } })
  .png({ compressionLevel: 9 })
  .toFile(fileURLToPath(new URL('../../assets/cloud.png', import.meta.url)));
