import { clamp } from '@/core/numbers';
import { COASTS } from './outline';
import { eastKm, HEIGHT_KM, northKm, WIDTH_KM } from './plane';
import { SUMMITS } from './summits';

/** The large shapes change slowly: they are worked out once at posts this far apart and read in between. */
const STEP_KM = 2;
const COLUMNS = Math.ceil(WIDTH_KM / STEP_KM) + 3;
const ROWS = Math.ceil(HEIGHT_KM / STEP_KM) + 3;

/** How far a mountain range lifts the land around its summits. */
const RANGE_KM = 9;

function fieldOf(valueAt: (x: number, y: number) => number): Float32Array {
  const field = new Float32Array(COLUMNS * ROWS);
  for (let row = 0; row < ROWS; row++) {
    for (let column = 0; column < COLUMNS; column++) field[row * COLUMNS + column] = valueAt((column - 1) * STEP_KM, (row - 1) * STEP_KM);
  }
  return field;
}

const coasts = COASTS.map((coast) => coast.map(([lon, lat]) => [eastKm(lon), northKm(lat)] as const));

function exactInlandKm(x: number, y: number): number {
  let inside = false;
  let nearest = Number.POSITIVE_INFINITY;
  for (const coast of coasts) {
    let [ax, ay] = coast[coast.length - 1]!;
    for (const [bx, by] of coast) {
      if (ay > y !== by > y && x < ax + ((y - ay) * (bx - ax)) / (by - ay)) inside = !inside;
      const dx = bx - ax;
      const dy = by - ay;
      const along = Math.max(0, Math.min(1, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy)));
      nearest = Math.min(nearest, Math.hypot(x - ax - along * dx, y - ay - along * dy));
      ax = bx;
      ay = by;
    }
  }
  return inside ? nearest : -nearest;
}

const summits = SUMMITS.map(({ lon, lat, heightM }) => ({ x: eastKm(lon), y: northKm(lat), heightM }));

/** A plain sum would pile up where summits stand close. */
function exactUpliftM(x: number, y: number): number {
  let total = 0;
  for (const summit of summits) {
    const squares = ((x - summit.x) ** 2 + (y - summit.y) ** 2) / RANGE_KM ** 2;
    if (squares < 12) total += (summit.heightM * Math.exp(-squares / 2)) ** 3;
  }
  return Math.cbrt(total);
}

/** Reads a field between its posts through a quadratic spline: smooth, without kinks at the posts. */
function reader(valueAt: (x: number, y: number) => number): (x: number, y: number) => number {
  let field: Float32Array | undefined;
  return (anyX, anyY) => {
    field ??= fieldOf(valueAt);
    // Beyond the plane all stays as at its rim.
    const x = clamp(anyX, 0, WIDTH_KM);
    const y = clamp(anyY, 0, HEIGHT_KM);
    const column = Math.round(x / STEP_KM) + 1;
    const row = Math.round(y / STEP_KM) + 1;
    const fx = x / STEP_KM + 1 - column;
    const fy = y / STEP_KM + 1 - row;
    const west = 0.5 * (0.5 - fx) ** 2;
    const east = 0.5 * (0.5 + fx) ** 2;
    const middle = 1 - west - east;
    const south = 0.5 * (0.5 - fy) ** 2;
    const north = 0.5 * (0.5 + fy) ** 2;
    const at = row * COLUMNS + column;
    const [below, above] = [at - COLUMNS, at + COLUMNS];
    return (
      south * (west * field[below - 1]! + middle * field[below]! + east * field[below + 1]!) +
      (1 - south - north) * (west * field[at - 1]! + middle * field[at]! + east * field[at + 1]!) +
      north * (west * field[above - 1]! + middle * field[above]! + east * field[above + 1]!)
    );
  };
}

/** Kilometres to the nearest coast, below 0 at sea. */
export const inlandKm = reader(exactInlandKm);
/** The height to which the mountains around lift a place. */
export const upliftM = reader(exactUpliftM);
