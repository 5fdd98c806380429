import { clamp } from '@/core/numbers';
import { DRIFT_PARAMS, N_CLASS, R_SCALE } from './driftParams';
import type { Landform } from './landform';
import { type Shelter, unitVector } from './upwind';

const RAD = Math.PI / 180;

/**
 * The order in which a wind passes the cells: in lines across it, rows or columns, from upwind on. What reaches a cell comes
 * from a place in the line before, most often between two cells.
 */
export type Wind = {
  east: number;
  north: number;
  lines: number;
  lineLength: number;
  /** Where the first cell lies, and the way from there to the next line and to the next cell of the line. */
  firstCell: number;
  toNextLine: number;
  toNextCell: number;
  /** The place in the line before: so many cells along it, and this part of the way to the next one. */
  shift: number;
  part: number;
  /** Metres from there to the cell. */
  wayM: number;
};

/** The snow on the cells. Where there are two planes, the second is for strong wind. */
export type Snow = {
  /** How much of its own snow a cell loses. */
  scour: Float32Array;
  /** How much of the passing snow settles on a cell. */
  settle: Float32Array;
  /** What has settled so far, and the sums over all cells. */
  deposit: Float32Array;
  deposited: number;
  scoured: number;
  /** What each cell of a line passes on, for even and odd lines in turn. */
  passing: [Float32Array, Float32Array];
};

export function windFrom(deg: number, { grid: { nx, ny }, cellM }: Landform): Wind {
  const [east, north] = unitVector(deg);
  // One metre upwind in cells. Rows count southwards.
  const columns = east / cellM[0];
  const rows = -north / cellM[1];
  const byColumn = Math.abs(columns) >= Math.abs(rows);
  const [across, along] = byColumn ? [columns, rows] : [rows, columns];
  const [lines, lineLength] = byColumn ? [nx, ny] : [ny, nx];
  const [lineStride, toNextCell] = byColumn ? [1, nx] : [nx, 1];
  const sideways = along / Math.abs(across);
  const shift = Math.floor(sideways);
  return {
    east,
    north,
    lines,
    lineLength,
    firstCell: across > 0 ? (lines - 1) * lineStride : 0,
    toNextLine: across > 0 ? -lineStride : lineStride,
    toNextCell,
    shift,
    part: sideways - shift,
    wayM: 1 / Math.abs(across),
  };
}

export function snowOn({ grid: { nx, ny } }: Landform): Snow {
  const cells = nx * ny;
  const line = () => new Float32Array(Math.max(nx, ny));
  return {
    scour: new Float32Array(N_CLASS * cells),
    settle: new Float32Array(N_CLASS * cells),
    deposit: new Float32Array(cells),
    deposited: 0,
    scoured: 0,
    passing: [line(), line()],
  };
}

/** Weighs erosion against deposition on some cells of a row. */
export function weighCells(
  { grid, holds, slopeEast, slopeNorth, curvature }: Landform,
  wind: Wind,
  shelter: Shelter,
  { scour, settle }: Snow,
  row: number,
  from: number,
  to: number,
): void {
  const p = DRIFT_PARAMS;
  const { east, north, wayM } = wind;
  const strong = grid.nx * grid.ny;
  for (let i = from; i < to; i++) {
    const c = row * grid.nx + i;
    if (holds[c] === 0) {
      scour[c] = 0;
      settle[c] = 0;
      scour[strong + c] = 0;
      settle[strong + c] = 0;
      continue;
    }
    const local = shelter.local[i]!;
    const near = shelter.near[i]!;
    const far = shelter.far[i]!;
    const outer = shelter.outer[i]!;
    const crest = curvature[c]!;
    const towardsWind = slopeEast[c]! * east + slopeNorth[c]! * north;
    const speed = 1 + p.gammaS * clamp(towardsWind / (2 * p.slopeRefDeg * RAD), -0.5, 0.5) + p.gammaC * crest;
    const separated = near > p.sepDeg;
    const faster = share(2 * (speed - 1));
    const slower = share(2 * (1 - (separated ? speed * p.sepLeeWind : speed)));
    const haste = local - far > p.sbDeg && far > p.sxoDeg ? p.depDrift : 1;

    const shelteredBy = share(Math.max(local, 0.5 * far) / p.sxRefDeg);
    const perM = (Math.max(shelteredBy * (1 - faster), slower) * haste) / p.depLenM;
    scour[c] = 0.5 * share(-local / p.sxRefDeg) + 0.5 * faster;
    settle[c] = 1 - Math.exp(-wayM * (separated ? Math.max(perM, 1 / p.depLenSepM) : perM));

    const shelteredByStrong = share((0.4 * local + 0.6 * outer) / p.sxRefDeg);
    const perMStrong = (Math.max(shelteredByStrong * (1 - faster), slower) * haste) / p.depLenStrongM;
    const summit = outer < p.summitSxDeg ? p.summitScour : 0;
    const ridge = p.ridgeScourStrong ? p.summitScour * share(2 * crest) : 0;
    scour[strong + c] = Math.max(0.5 * share(-Math.min(local, outer) / p.sxRefDeg) + 0.5 * faster, summit, ridge);
    settle[strong + c] = 1 - Math.exp(-wayM * (separated ? Math.max(perMStrong, 1 / p.depLenSepStrongM) : perMStrong));
  }
}

/** Keeps a value between 0 and 1. */
function share(value: number): number {
  if (value < 0) return 0;
  if (value > 1) return 1;
  return value;
}

/** Lets the wind carry snow over one line of cells. `plane`: 0 normal wind, 1 strong wind. Lines follow one another from 0 on. */
export function sweepLine(wind: Wind, snow: Snow, plane: number, line: number): void {
  const { lineLength, firstCell, toNextLine, toNextCell, shift, part } = wind;
  const { scour, settle, deposit, passing } = snow;
  const most = DRIFT_PARAMS.fMax - 1;
  const offset = plane * deposit.length;
  const arriving = passing[line % 2]!;
  const leaving = passing[(line + 1) % 2]!;
  // Nothing is in the air at the upwind edge.
  if (line === 0) {
    arriving.fill(0);
    snow.deposited = 0;
    snow.scoured = 0;
  }
  let { deposited, scoured } = snow;
  for (let k = 0, c = firstCell + line * toNextLine; k < lineLength; k++, c += toNextCell) {
    const before = k + shift;
    const next = part > 0 ? before + 1 : before;
    const own = scour[offset + c]!;
    const load = own + (before >= 0 && next < lineLength ? arriving[before]! * (1 - part) + arriving[next]! * part : 0);
    const settled = Math.min(most, load * settle[offset + c]!);
    deposit[c] = settled;
    leaving[k] = load - settled;
    deposited += settled;
    scoured += own;
  }
  snow.deposited = deposited;
  snow.scoured = scoured;
}

/** Writes what some cells have won or lost in a whole sweep. The scale keeps the balance of all cells at zero. */
export function writeBalance(
  balance: Int16Array,
  { scour, deposit, deposited, scoured }: Snow,
  plane: number,
  from: number,
  to: number,
): void {
  const moved = deposited > 1e-9 && scoured > 1e-9;
  const gain = moved ? scoured / deposited / R_SCALE : 0;
  const loss = moved ? 1 / R_SCALE : 0;
  const offset = plane * deposit.length;
  for (let c = from; c < to; c++) {
    balance[c] = clamp(Math.floor(deposit[c]! * gain - scour[offset + c]! * loss + 0.5), -32767, 32767);
  }
}
