import { type TerrainData, terrainGrid } from '@/terrain/terrainMeta';
import type { RgbaImage } from './atesColours';
import { heightStepM } from './terrainFrame';

/** Grid cells from a place to where its horizon is looked for. */
const DISTANCES = [1, 2, 3, 5, 8, 13, 21, 34, 55];
const DIRECTIONS = 8;

/** How much of the sky each place sees, as a grey picture of the terrain. On a phone this takes half a second, so it can pause after each row. */
export function* bakeAo({ meta, heights }: TerrainData, width = 256, height = 256): Generator<void, RgbaImage> {
  const [W, H] = terrainGrid(meta);
  const cellW = meta.metric[0] / (W - 1);
  const cellH = meta.metric[1] / (H - 1);
  const stepM = heightStepM(meta);
  // All that does not depend on the place is worked out once.
  const rays = DIRECTIONS * DISTANCES.length;
  const east = new Int32Array(rays);
  const south = new Int32Array(rays);
  const perM = new Float64Array(rays);
  for (let ray = 0; ray < rays; ray++) {
    const angle = (Math.floor(ray / DISTANCES.length) * 2 * Math.PI) / DIRECTIONS;
    const [x, y] = [Math.cos(angle), Math.sin(angle)];
    const cells = DISTANCES[ray % DISTANCES.length]!;
    east[ray] = Math.round(x * cells);
    south[ray] = Math.round(y * cells);
    perM[ray] = stepM / (cells * Math.hypot(x * cellW, y * cellH));
  }

  const data = new Uint8Array(4 * width * height).fill(255);
  for (let j = 0; j < height; j++) {
    const row = Math.round((j / (height - 1)) * (H - 1));
    for (let i = 0; i < width; i++) {
      const column = Math.round((i / (width - 1)) * (W - 1));
      const own = heights[row * W + column]!;
      let hidden = 0;
      for (let ray = 0; ray < rays; ) {
        let steepest = 0;
        for (const end = ray + DISTANCES.length; ray < end; ray++) {
          let x = column + east[ray]!;
          let y = row + south[ray]!;
          if (x < 0) x = 0;
          else if (x >= W) x = W - 1;
          if (y < 0) y = 0;
          else if (y >= H) y = H - 1;
          const rise = (heights[y * W + x]! - own) * perM[ray]!;
          if (rise > steepest) steepest = rise;
        }
        if (steepest > 0) hidden += Math.atan(steepest);
      }
      data.fill(Math.round(255 * (1 - hidden / DIRECTIONS / (Math.PI / 2))), 4 * (j * width + i), 4 * (j * width + i) + 3);
    }
    yield;
  }
  return { data, width, height };
}
