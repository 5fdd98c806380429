import { clamp, roundHalfUp } from '@/core/numbers';
import type { DriftGrid } from './driftGrid';
import { DRIFT_PARAMS } from './driftParams';

const DEG = 180 / Math.PI;

/** The ground as the wind meets it. */
export type Landform = {
  grid: DriftGrid;
  /** Metres between the cells, east-west and north-south. */
  cellM: [number, number];
  /** The grid's elevations within a rim of -Infinity: who looks beyond the edge sees nothing that rises. */
  land: Float32Array;
  /** The length of a row of `land`, and the place of the first cell in it. */
  columns: number;
  origin: number;

  // One entry a cell.
  /** 0 on cliffs, where no snow stays. */
  holds: Uint8Array;
  slopeDeg: Uint8Array;
  aspectDeg: Uint16Array;
  /** The slope in radians as a vector downhill. */
  slopeEast: Float32Array;
  slopeNorth: Float32Array;
  /** From -0.5 in hollows to 0.5 on crests. */
  curvature: Float32Array;
};

export function landformOf(grid: DriftGrid): Landform {
  const { W, H, z, dx, dy, step, nx, ny } = grid;
  const cells = nx * ny;
  const rimX = Math.ceil(DRIFT_PARAMS.sxOutM / dx);
  const rimY = Math.ceil(DRIFT_PARAMS.sxOutM / dy);
  const columns = W + 2 * rimX;
  const land = new Float32Array(columns * (H + 2 * rimY + 1)).fill(Number.NEGATIVE_INFINITY);
  for (let row = 0; row < H; row++) land.set(z.subarray(row * W, (row + 1) * W), (row + rimY) * columns + rimX);
  return {
    grid,
    cellM: [Math.min(step * dx, (W - 1) * dx) || dx, Math.min(step * dy, (H - 1) * dy) || dy],
    land,
    columns,
    origin: rimY * columns + rimX,
    holds: new Uint8Array(cells),
    slopeDeg: new Uint8Array(cells),
    aspectDeg: new Uint16Array(cells),
    slopeEast: new Float32Array(cells),
    slopeNorth: new Float32Array(cells),
    curvature: new Float32Array(cells),
  };
}

/** Works out the shape of the ground at some cells of a row. */
export function shapeCells(
  { grid, holds, slopeDeg, aspectDeg, slopeEast, slopeNorth, curvature }: Landform,
  row: number,
  from: number,
  to: number,
): void {
  const { W, H, z, dx, dy, step, nx } = grid;
  const { etaM, curvRef, cliffDeg } = DRIFT_PARAMS;
  // Curvature compares a cell with the ground around it: beside it, and at the corners of a square.
  const [besideX, besideY] = [postsIn(etaM, dx), postsIn(etaM, dy)];
  const [cornerX, cornerY] = [postsIn(etaM / Math.SQRT2, dx), postsIn(etaM / Math.SQRT2, dy)];
  const y = row * step;
  const rowAt = (south: number) => clamp(y + south, 0, H - 1) * W;
  const [up, down] = [rowAt(-step), rowAt(step)];
  const [besideUp, besideDown] = [rowAt(-besideY), rowAt(besideY)];
  const [cornerUp, cornerDown] = [rowAt(-cornerY), rowAt(cornerY)];
  const own = y * W;
  const southwardM = ((down - up) / W) * dy || 1;

  for (let i = from; i < to; i++) {
    const c = row * nx + i;
    const x = i * step;
    const height = z[own + x]!;
    const west = Math.max(0, x - step);
    const east = Math.min(W - 1, x + step);
    const toEast = (z[own + west]! - z[own + east]!) / ((east - west) * dx || 1);
    const toNorth = (z[down + x]! - z[up + x]!) / southwardM;
    const steepness = Math.sqrt(toEast * toEast + toNorth * toNorth);
    const slope = Math.atan(steepness);
    const isFlat = steepness <= 1e-9;
    holds[c] = slope * DEG < cliffDeg ? 1 : 0;
    slopeDeg[c] = roundHalfUp(slope * DEG);
    aspectDeg[c] = isFlat ? 0 : (roundHalfUp(Math.atan2(toEast, toNorth) * DEG) + 360) % 360;
    slopeEast[c] = isFlat ? 0 : (slope * toEast) / steepness;
    slopeNorth[c] = isFlat ? 0 : (slope * toNorth) / steepness;

    const besideWest = Math.max(0, x - besideX);
    const besideEast = Math.min(W - 1, x + besideX);
    const cornerWest = Math.max(0, x - cornerX);
    const cornerEast = Math.min(W - 1, x + cornerX);
    const beside = z[own + besideWest]! + z[own + besideEast]! + z[besideUp + x]! + z[besideDown + x]!;
    const corners = z[cornerUp + cornerWest]! + z[cornerUp + cornerEast]! + z[cornerDown + cornerWest]! + z[cornerDown + cornerEast]!;
    const above = 2 * height - beside / 2 + (2 * height - corners / 2) / Math.SQRT2;
    curvature[c] = clamp(above / (2 * etaM) / 4 / (2 * curvRef), -0.5, 0.5);
  }
}

const postsIn = (metres: number, spacing: number): number => Math.max(1, roundHalfUp(metres / spacing));
