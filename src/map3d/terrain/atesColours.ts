import { type TerrainData, terrainGrid } from '@/terrain/terrainMeta';
import { postCount } from './terrainMesh';

/** Pixels in rows from the north, four bytes each. */
export type RgbaImage = { data: Uint8Array; width: number; height: number };

/** A peak's avalanche terrain: transparent where it has no class. */
export type AtesGrid = RgbaImage;

/** Of a class's own colour, over the picture of the ground. */
const TINT = 0.7;

/** One colour a post, in linear light, to multiply the ground by. Like all bakes it can pause after each row. */
export function* bakeAtesColors({ meta }: TerrainData, { data, width, height }: AtesGrid, step = 2): Generator<void, Float32Array> {
  const [W, H] = terrainGrid(meta);
  const nx = postCount(W, step);
  const ny = postCount(H, step);
  const columns = nearestPixels(nx, step, W, width);
  const rows = nearestPixels(ny, step, H, height);
  const colours = new Float32Array(3 * nx * ny);
  let at = 0;
  for (let j = 0; j < ny; j++) {
    const row = rows[j]! * width;
    for (let i = 0; i < nx; i++) {
      const pixel = 4 * (row + columns[i]!);
      const weight = (TINT / 255) * data[pixel + 3]!;
      colours[at] = 1 + (LINEAR[data[pixel]!]! - 1) * weight;
      colours[at + 1] = 1 + (LINEAR[data[pixel + 1]!]! - 1) * weight;
      colours[at + 2] = 1 + (LINEAR[data[pixel + 2]!]! - 1) * weight;
      at += 3;
    }
    yield;
  }
  return colours;
}

const nearestPixels = (count: number, step: number, posts: number, pixels: number): Int32Array =>
  Int32Array.from({ length: count }, (_, i) => Math.round(((i * step) / (posts - 1)) * (pixels - 1)));

/** The light of each byte of an sRGB channel. */
const LINEAR = Float32Array.from({ length: 256 }, (_, byte) => {
  const c = byte / 255;
  return c < 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4;
});
