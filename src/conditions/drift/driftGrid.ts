import type { Box } from '@/core/geo';
import { clamp } from '@/core/numbers';
import type { Pair } from '@/terrain/terrainMeta';

/** Elevations, and which of them the drift model looks at. */
export type DriftGrid = {
  /** Columns and rows of the elevations, row by row from the north-west corner. */
  W: number;
  H: number;
  /** Metres. */
  z: Float32Array;
  /** Size of a cell in metres, east-west and north-south. */
  dx: number;
  dy: number;
  /** The model takes every so many columns and rows: `nx` by `ny` cells. */
  step: number;
  nx: number;
  ny: number;
  bbox: Box | null;
};

export type DriftBands = { centersM: Float32Array; edgesM: Float32Array };

type Heights = { heights: Uint16Array; grid: Pair; ele: Pair; metric: Pair; bbox?: Box };

export function driftGridFromHeights({ heights, grid: [W, H], ele, metric, bbox }: Heights, step = 2): DriftGrid {
  const [lowestM, highestM] = ele;
  const stepM = (highestM - lowestM) / 65535;
  const z = new Float32Array(heights.length);
  for (let i = 0; i < z.length; i++) z[i] = lowestM + heights[i]! * stepM;
  return driftGridFromElevations(z, W, H, metric[0] / (W - 1), metric[1] / (H - 1), step, bbox);
}

export function driftGridFromElevations(
  z: Float32Array,
  W: number,
  H: number,
  dx: number,
  dy: number,
  step = 2,
  bbox: Box | null = null,
): DriftGrid {
  const { width: nx, height: ny } = maskSize([W, H], step);
  return { W, H, z, dx, dy, step, nx, ny, bbox };
}

/** How many columns and rows are left of a grid when every so many are taken. */
export const maskSize = ([W, H]: Pair, step = 2): { width: number; height: number } => ({
  width: Math.floor((W - 1) / step) + 1,
  height: Math.floor((H - 1) / step) + 1,
});

export const MOST_BANDS = 8;
const LEAST_RELIEF_M = 50;
const BIN_M = 2;

/** Splits the cells by elevation into bands of equal size. */
export function driftBands(grid: DriftGrid, nBands?: number): DriftBands {
  const work = splitIntoBands(grid, nBands);
  let piece = work.next();
  while (!piece.done) piece = work.next();
  return piece.value;
}

/** The same with a pause after each row. */
export function* splitIntoBands({ z, W, step, nx, ny }: DriftGrid, nBands = MOST_BANDS): Generator<number, DriftBands> {
  let lowestM = Number.POSITIVE_INFINITY;
  let highestM = Number.NEGATIVE_INFINITY;
  for (let j = 0; j < ny; j++) {
    for (let i = 0, at = j * step * W; i < nx; i++, at += step) {
      const height = z[at]!;
      if (height < lowestM) lowestM = height;
      if (height > highestM) highestM = height;
    }
    yield 0;
  }
  const bins = new Uint32Array(Math.max(1, Math.ceil((highestM - lowestM) / BIN_M) + 1));
  for (let j = 0; j < ny; j++) {
    for (let i = 0, at = j * step * W; i < nx; i++, at += step) bins[Math.floor((z[at]! - lowestM) / BIN_M)]! += 1;
    yield 0;
  }

  const cells = nx * ny;
  /** The elevation below which this share of the cells lies. */
  const quantileM = (share: number) => {
    let below = 0;
    const bin = bins.findIndex((inBin) => {
      below += inBin;
      return below >= share * cells;
    });
    return bin < 0 ? highestM : lowestM + (bin + 0.5) * BIN_M;
  };
  const count = highestM - lowestM < LEAST_RELIEF_M ? 1 : clamp(Math.floor(nBands), 1, MOST_BANDS);
  const inner = Array.from({ length: count - 1 }, (_, k) => quantileM((k + 1) / count));
  return {
    centersM: Float32Array.from({ length: count }, (_, k) => (count === 1 ? (lowestM + highestM) / 2 : quantileM((k + 0.5) / count))),
    edgesM: Float32Array.of(lowestM, ...inner, highestM),
  };
}
