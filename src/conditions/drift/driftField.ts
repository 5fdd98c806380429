import { isInBox } from '@/core/geo';
import { clamp, roundHalfUp } from '@/core/numbers';
import { MOST_BANDS } from './driftGrid';
import { DRIFT_PARAMS } from './driftParams';
import { clampDriftIdx, type DriftBudget, WINDS } from './snowBudget';
import type { WindResponse } from './windResponse';

/** With less new snow a band has no drift. */
const LEAST_SNOW_CM = DRIFT_PARAMS.noSnowCm / 5;

/**
 * How deep the new snow of the hours up to `idx` lies on each cell, as a part of the mean: below 1 scoured, above 1 loaded. An
 * `out` of the right length is written over.
 */
export function driftField(response: WindResponse, budget: DriftBudget, idx: number, out?: Float32Array | null): Float32Array {
  const { nx, ny, holds, band, r, rScale } = response;
  const cells = nx * ny;
  const field = out?.length === cells ? out : new Float32Array(cells);
  field.fill(1);
  const { winds, gains } = movedShares(budget, clampDriftIdx(budget, idx) + 1, rScale);
  if (winds.length === 0) return field;

  const planes = Int32Array.from(winds, (wind) => wind * cells);
  for (let c = 0; c < cells; c++) {
    let depth = 1;
    if (holds[c] === 1) {
      for (let k = 0, gain = band[c]! * planes.length; k < planes.length; k++, gain++) depth += gains[gain]! * r[planes[k]! + c]!;
    }
    field[c] = depth;
  }
  keepMean(field, holds);
  return field;
}

/** The winds that have moved snow, and what one step of each one's plane makes of the depth, band by band. */
function movedShares(
  { n, nBands, cumSnow, cumMoved }: DriftBudget,
  upto: number,
  rScale: number,
): { winds: number[]; gains: Float64Array } {
  const shareOf = (band: number, wind: number) => {
    const sum = Math.min(band, nBands - 1) * (n + 1) + upto;
    return cumSnow[sum]! > LEAST_SNOW_CM ? cumMoved[sum * WINDS + wind]! / cumSnow[sum]! : 0;
  };
  const bands = Array.from({ length: MOST_BANDS }, (_, band) => band);
  const winds = Array.from({ length: WINDS }, (_, wind) => wind).filter((wind) => bands.some((band) => shareOf(band, wind) > 0.0001));
  return { winds, gains: Float64Array.from(bands.flatMap((band) => winds.map((wind) => shareOf(band, wind) * rScale))) };
}

/**
 * Brings the mean of the cells that hold snow back to 1, with none below 0 or above the most that a cell can hold. The loaded
 * cells give or take the difference, each by its share.
 */
function keepMean(field: Float32Array, holds: Uint8Array): void {
  const { fMax } = DRIFT_PARAMS;
  const held = holds.reduce((sum, value) => sum + value, 0);
  for (let round = 0; round < 6; round++) {
    let total = 0;
    let loaded = 0;
    let notFull = 0;
    for (let c = 0; c < field.length; c++) {
      if (holds[c] === 0) continue;
      const depth = clamp(field[c]!, 0, fMax);
      field[c] = depth;
      total += depth;
      if (depth > 1) loaded += depth - 1;
      if (depth > 1 && depth < fMax) notFull += depth - 1;
    }
    const missing = held - total;
    if (Math.abs(missing) < 1e-5 * held) return;
    const givers = missing > 0 ? notFull : loaded;
    const stretch = Math.max(-1, missing / givers);
    for (let c = 0; c < field.length; c++) {
      if (holds[c] === 0) continue;
      const depth = field[c]!;
      if (givers <= 1e-9) field[c] = (depth * held) / (total || 1);
      else if (depth > 1 && (missing < 0 || depth < fMax)) field[c] = depth + (depth - 1) * stretch;
    }
  }
}

/** The drift at a point, with the ground there. */
export type DriftAt = {
  factor: number;
  /** Of the cell and its neighbours, cliffs left out. */
  mean3x3: number | null;
  holds: boolean;
  i: number;
  j: number;
  slopeDeg: number;
  aspectDeg: number;
};

/** Null off the terrain. */
export function driftAt(
  { bbox, nx, ny, holds, slopeDeg, aspectDeg }: WindResponse,
  field: Float32Array,
  lon: number,
  lat: number,
): DriftAt | null {
  if (!bbox || !isInBox(bbox, lon, lat)) return null;
  const [west, south, east, north] = bbox;
  const down = (mercator(north) - mercator(lat)) / (mercator(north) - mercator(south));
  const i = roundHalfUp(((lon - west) / (east - west)) * (nx - 1));
  const j = roundHalfUp(down * (ny - 1));
  const around: number[] = [];
  for (let y = Math.max(0, j - 1); y <= Math.min(ny - 1, j + 1); y++) {
    for (let x = Math.max(0, i - 1); x <= Math.min(nx - 1, i + 1); x++) if (holds[y * nx + x] === 1) around.push(field[y * nx + x]!);
  }
  const c = j * nx + i;
  return {
    factor: field[c]!,
    mean3x3: around.length === 0 ? null : around.reduce((sum, factor) => sum + factor, 0) / around.length,
    holds: holds[c] === 1,
    i,
    j,
    slopeDeg: slopeDeg[c]!,
    aspectDeg: aspectDeg[c]!,
  };
}

const mercator = (lat: number): number => Math.log(Math.tan(Math.PI / 4 + (lat * Math.PI) / 360));
