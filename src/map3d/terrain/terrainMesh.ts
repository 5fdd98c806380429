/*
 * Turns the grid of stored heights into vertices with position, band colour, normal and texture
 * place, then joins them into triangles. One generator does the work and pauses after each row, so
 * it can be drained at once or spread over frames. `vexag` is in the heights, gradients and band
 * limits alike, so the ground is drawn steeper yet keeps the colours of its true slope. The
 * indices rely on the vertices being stored row by row.
 */
import { BufferAttribute, BufferGeometry, Color, Sphere, Vector3 } from 'three';
import { SLOPE_BANDS } from '@/core/ratings';
import { gradientStride } from '@/core/route';
import { type TerrainData, terrainGrid } from '@/terrain/terrainMeta';
import { exaggeration, heightStepM } from './terrainFrame';

/** Every `step`-th post of the height grid in each direction, from the north-west corner. */
export const postCount = (samples: number, step: number): number => Math.floor((samples - 1) / step) + 1;

/** The terrain as a mesh with the colours of its slope bands. */
export function buildTerrainGeometry(data: TerrainData, step = 2): BufferGeometry {
  const bake = bakeTerrainGeometry(data, step);
  for (;;) {
    const { done, value } = bake.next();
    if (done) return value;
  }
}

/** The same, row by row: on a phone a large peak takes more than a second. */
export function* bakeTerrainGeometry({ meta, heights }: TerrainData, step: number): Generator<void, BufferGeometry> {
  const [W, H] = terrainGrid(meta);
  const [widthM, depthM] = meta.metric;
  const nx = postCount(W, step);
  const ny = postCount(H, step);
  const vexag = exaggeration(meta);
  const stepM = heightStepM(meta);
  const cellW = widthM / (W - 1);
  const cellH = depthM / (H - 1);
  const strideX = gradientStride(cellW, meta.slopeBaseM ?? 0);
  const strideZ = gradientStride(cellH, meta.slopeBaseM ?? 0);
  // Turns a difference of stored heights into a gradient. At the rim the posts are held inside the
  // grid while the divisor stays, so the outermost post on an even slope gets half its steepness.
  const riseEast = stepM / (2 * strideX * cellW);
  const riseSouth = stepM / (2 * strideZ * cellH);
  const bands = slopeBandRamp(vexag);

  const positions = new Float32Array(3 * nx * ny);
  const colours = new Float32Array(3 * nx * ny);
  const normals = new Float32Array(3 * nx * ny);
  const uvs = new Float32Array(2 * nx * ny);
  let at = 0;
  let uvAt = 0;
  for (let j = 0; j < ny; j++) {
    const row = j * step;
    const v = row / (H - 1);
    const here = row * W;
    const north = Math.max(0, row - strideZ) * W;
    const south = Math.min(H - 1, row + strideZ) * W;
    // With 6 posts and step 2 this visits columns 0, 2 and 4, the three that `nx` has room for.
    for (let column = 0; column < nx * step; column += step) {
      const west = column < strideX ? 0 : column - strideX;
      const east = column + strideX < W ? column + strideX : W - 1;
      const gradientE = (heights[here + east]! - heights[here + west]!) * riseEast;
      const gradientS = (heights[south + column]! - heights[north + column]!) * riseSouth;
      const steepness = Math.sqrt(gradientE * gradientE + gradientS * gradientS);
      const up = 1 / Math.sqrt(1 + steepness * steepness);
      let band = 0;
      // A steepness right at a limit belongs to the next band. A band without an upper end has an
      // infinite limit, which ends the search.
      while (steepness >= bands.limits[band]!) band++;
      // Measured on the whole grid, not on the vertices, so a picture of the terrain stays in
      // place when the step misses the last column.
      const u = column / (W - 1);

      positions[at] = (u - 0.5) * widthM;
      positions[at + 1] = heights[here + column]! * stepM;
      positions[at + 2] = (v - 0.5) * depthM;
      normals[at] = -gradientE * up;
      normals[at + 1] = up;
      normals[at + 2] = -gradientS * up;
      colours[at] = bands.colours[3 * band]!;
      colours[at + 1] = bands.colours[3 * band + 1]!;
      colours[at + 2] = bands.colours[3 * band + 2]!;
      uvs[uvAt] = u;
      uvs[uvAt + 1] = v;
      at += 3;
      uvAt += 2;
    }
    yield;
  }

  const triangles = new Uint32Array(6 * (nx - 1) * (ny - 1));
  at = 0;
  for (let j = 0; j < ny - 1; j++) {
    for (let a = j * nx; a < (j + 1) * nx - 1; a++) {
      // Both triangles run counter-clockwise seen from above, which makes the upper side the
      // front.
      triangles[at] = a;
      triangles[at + 1] = a + nx;
      triangles[at + 2] = a + 1;
      triangles[at + 3] = a + 1;
      triangles[at + 4] = a + nx;
      triangles[at + 5] = a + nx + 1;
      at += 6;
    }
    yield;
  }

  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new BufferAttribute(positions, 3));
  geometry.setAttribute('color', new BufferAttribute(colours, 3));
  geometry.setAttribute('normal', new BufferAttribute(normals, 3));
  geometry.setAttribute('uv', new BufferAttribute(uvs, 2));
  geometry.setIndex(new BufferAttribute(triangles, 1));
  const reliefM = (meta.ele[1] - meta.ele[0]) * vexag;
  // The ground starts at y = 0, so the box around it is centred at half the relief, and half its
  // diagonal reaches the corners. terrainGeometry clones this sphere without a check, so it has to
  // be set.
  geometry.boundingSphere = new Sphere(new Vector3(0, reliefM / 2, 0), Math.hypot(widthM, depthM, reliefM) / 2);
  return geometry;
}

/** Where each band ends, as the steepness of the exaggerated ground, and its colour in linear light. */
function slopeBandRamp(vexag: number): { limits: number[]; colours: Float32Array } {
  const colours = new Float32Array(3 * SLOPE_BANDS.length);
  SLOPE_BANDS.forEach(({ hex }, i) => void new Color(hex).toArray(colours, 3 * i));
  // A band up to 30° would end at 0.577 × 1.45 ≈ 0.837 on ground exaggerated 1.45 times.
  const limits = SLOPE_BANDS.map(({ maxDeg }) => (maxDeg === null ? Number.POSITIVE_INFINITY : Math.tan((maxDeg * Math.PI) / 180) * vexag));
  return { limits, colours };
}
