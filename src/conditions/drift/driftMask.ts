import { linearLight } from '@/core/colour';
import { clamp, roundHalfUp } from '@/core/numbers';
import { driftField } from './driftField';
import { DRIFT_PARAMS } from './driftParams';
import { driftSummary } from './driftSummary';
import type { DriftBudget } from './snowBudget';
import type { WindResponse } from './windResponse';

/** A picture of the drift over its terrain, four bytes a pixel in linear light. Rows run from north to south. */
type Picture = { data: Uint8Array; width: number; height: number };

export type DriftMask = Picture & {
  /** There is nothing to show: the picture has one colour. */
  off: boolean;
  /** How many cells were coloured. */
  cells: number;
};

/** What the caller keeps between two masks, so that their memory is used again. */
export type MaskScratch = { field?: Float32Array; up?: Uint8Array };

const LOADED = linearLight('#0e2c70');
const SCOURED = linearLight('#e25b1c');
const NEUTRAL = linearLight('#e9eff6');
const CLIFF = linearLight('#a7b0ba');

export const driftNeutralRgba = (): [number, number, number, number] => [
  roundHalfUp(NEUTRAL[0] * 255),
  roundHalfUp(NEUTRAL[1] * 255),
  roundHalfUp(NEUTRAL[2] * 255),
  255,
];

/** The drift at an hour of the budget, in the size asked for. The next call may write over its bytes. */
export function buildDriftMask(
  response: WindResponse | null,
  budget: DriftBudget | null,
  idx: number,
  { width, height }: { width: number; height: number },
  scratch: MaskScratch,
): DriftMask {
  if (response && budget && !driftSummary(budget, idx).noTransport) {
    scratch.field = driftField(response, budget, idx, scratch.field);
    const mask = windDriftMask(response, scratch.field);
    const cells = mask.width * mask.height;
    if (mask.width === width && mask.height === height) return { ...mask, off: false, cells };
    scratch.up = upsampleRgba(mask.data, mask.width, mask.height, width, height, scratch.up);
    return { data: scratch.up, width, height, off: false, cells };
  }
  scratch.up = bytesFor(width * height, scratch.up);
  fillNeutral(scratch.up);
  return { data: scratch.up, width, height, off: true, cells: 0 };
}

/** Colours a drift field; `off` leaves the ground neutral. */
export function windDriftMask(response: WindResponse, field: Float32Array | null, { off = false } = {}): Picture {
  const { nx, ny, cellM, holds } = response;
  const data = new Uint8Array(4 * nx * ny);
  if (off || !field) {
    fillNeutral(data);
    return { data, width: nx, height: ny };
  }
  const { edgeFadeM, maskFull } = DRIFT_PARAMS;
  const fadeX = Math.max(1, edgeFadeM / (cellM[0] || 1));
  const fadeY = Math.max(1, edgeFadeM / (cellM[1] || 1));
  const full = Math.log(maskFull);
  for (let j = 0, c = 0; j < ny; j++) {
    const fromNorthOrSouth = Math.min(1, Math.min(j, ny - 1 - j) / fadeY);
    for (let i = 0; i < nx; i++, c++) {
      let colour = CLIFF;
      let strength = 1;
      if (holds[c] === 1) {
        const factor = field[c]!;
        const drift = factor > 0 ? clamp(Math.log(factor) / full, -1, 1) : -1;
        colour = drift < 0 ? SCOURED : LOADED;
        strength = Math.abs(drift) * Math.min(fromNorthOrSouth, Math.min(i, nx - 1 - i) / fadeX);
      }
      // A byte takes the whole part.
      for (let channel = 0; channel < 3; channel++) {
        const neutral = NEUTRAL[channel]!;
        data[4 * c + channel] = (neutral + (colour[channel]! - neutral) * strength) * 255 + 0.5;
      }
      data[4 * c + 3] = 255;
    }
  }
  return { data, width: nx, height: ny };
}

function fillNeutral(data: Uint8Array): void {
  const pixel = driftNeutralRgba();
  for (let i = 0; i < data.length; i++) data[i] = pixel[i % 4]!;
}

const bytesFor = (pixels: number, out?: Uint8Array): Uint8Array => (out?.length === 4 * pixels ? out : new Uint8Array(4 * pixels));

/** Enlarges a picture; its corner pixels stay in the corners. */
export function upsampleRgba(src: Uint8Array, srcW: number, srcH: number, dstW: number, dstH: number, out?: Uint8Array): Uint8Array {
  const data = bytesFor(dstW * dstH, out);
  const stepX = dstW > 1 ? (srcW - 1) / (dstW - 1) : 0;
  const stepY = dstH > 1 ? (srcH - 1) / (dstH - 1) : 0;
  for (let y = 0, at = 0; y < dstH; y++) {
    const row = Math.min(srcH - 1, Math.floor(y * stepY));
    const down = y * stepY - row;
    const upper = 4 * row * srcW;
    const lower = 4 * Math.min(srcH - 1, row + 1) * srcW;
    for (let x = 0; x < dstW; x++) {
      const column = Math.min(srcW - 1, Math.floor(x * stepX));
      const right = x * stepX - column;
      const west = 4 * column;
      const east = 4 * Math.min(srcW - 1, column + 1);
      for (let channel = 0; channel < 4; channel++, at++) {
        const top = src[upper + west + channel]! + (src[upper + east + channel]! - src[upper + west + channel]!) * right;
        const bottom = src[lower + west + channel]! + (src[lower + east + channel]! - src[lower + west + channel]!) * right;
        data[at] = top + (bottom - top) * down + 0.5;
      }
    }
  }
  return data;
}
