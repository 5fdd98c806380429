import { clamp } from '@/core/numbers';
import { type TerrainData, terrainGrid } from '@/terrain/terrainMeta';
import type { RgbaImage } from './atesColours';
import { heightStepM } from './terrainFrame';

/** Grid cells from a place to where its horizon is looked for. */
const DISTANCES = [1, 2, 3, 5, 8, 13, 21, 34, 55];
const DIRECTIONS = 8;

/** How much of the sky each place sees, as a grey picture of the terrain. */
export function bakeAo({ meta, heights }: TerrainData, width = 256, height = 256): RgbaImage {
  const [W, H] = terrainGrid(meta);
  const cellW = meta.metric[0] / (W - 1);
  const cellH = meta.metric[1] / (H - 1);
  const stepM = heightStepM(meta);
  // All that does not depend on the place is worked out once.
  const rays = DIRECTIONS * DISTANCES.length;
  const east = new Float64Array(rays);
  const south = new Float64Array(rays);
  const perM = new Float64Array(rays);
  for (let ray = 0; ray < rays; ray++) {
    const angle = (Math.floor(ray / DISTANCES.length) * 2 * Math.PI) / DIRECTIONS;
    const cells = DISTANCES[ray % DISTANCES.length]!;
    east[ray] = Math.cos(angle) * cells;
    south[ray] = Math.sin(angle) * cells;
    perM[ray] = stepM / Math.hypot(east[ray]! * cellW, south[ray]! * cellH);
  }

  const data = new Uint8Array(4 * width * height);
  let at = 0;
  for (let j = 0; j < height; j++) {
    const row = Math.round((j / (height - 1)) * (H - 1));
    for (let i = 0; i < width; i++) {
      const column = Math.round((i / (width - 1)) * (W - 1));
      const own = heights[row * W + column]!;
      let hidden = 0;
      for (let ray = 0; ray < rays; ) {
        let steepest = 0;
        for (const end = ray + DISTANCES.length; ray < end; ray++) {
          const x = clamp(Math.round(column + east[ray]!), 0, W - 1);
          const y = clamp(Math.round(row + south[ray]!), 0, H - 1);
          const rise = (heights[y * W + x]! - own) * perM[ray]!;
          if (rise > steepest) steepest = rise;
        }
        hidden += Math.atan(steepest);
      }
      const visible = Math.round(255 * (1 - hidden / DIRECTIONS / (Math.PI / 2)));
      data[at] = visible;
      data[at + 1] = visible;
      data[at + 2] = visible;
      data[at + 3] = 255;
      at += 4;
    }
  }
  return { data, width, height };
}
