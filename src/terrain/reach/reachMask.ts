import { linearLight } from '@/core/colour';
import { clamp, roundHalfUp } from '@/core/numbers';
import { REACH_CAP, RETURN_GEOMETRY, type ReachBucket, type ReachField } from './reach';
import { resolveCluster } from './routeReach';

export const REACH_TINT: Record<ReachBucket, string> = { blue: '#2e6fe8', amber: '#ff9d20', red: '#d7263d' };
export const REACH_TINT_ALPHA: Record<ReachBucket, number> = { blue: 255, amber: 248, red: 196 };
/** How strongly the overlay covers the terrain. */
export const REACH_MIX = 0.72;
/** Between blue and amber ground. */
export const REACH_BORDER = '#10151c';
/** Where red ground begins: the line of no return. */
export const REACH_PONR = '#ff2e2e';
const SWATCH_GROUND = '#6f747a';

/** A picture of the field over its terrain, in linear light. Rows run from north to south. */
export type ReachMask = { data: Uint8Array; width: number; height: number };

const BUCKETS: readonly ReachBucket[] = ['blue', 'amber', 'red'];
const AMBER = 1;
const RED = 2;

/** The colour of each bucket's ground, in the order of `BUCKETS`, and of the borders. */
const FILL = BUCKETS.map((bucket) => [...srgbToLinear8(REACH_TINT[bucket]), REACH_TINT_ALPHA[bucket]]);
const BORDER = [...srgbToLinear8(REACH_BORDER), 255];
const NO_RETURN = [...srgbToLinear8(REACH_PONR), 255];

/**
 * Each block of `step` × `step` cells takes the colour of its worst cell; where the colour changes runs a border. On a phone
 * this takes a tenth of a second or two, so it can pause after each row.
 */
export function* buildReachMask(field: ReachField, W: number, H: number, step = 2): Generator<void, ReachMask> {
  const width = Math.floor((W - 1) / step) + 1;
  const height = Math.floor((H - 1) / step) + 1;
  const worst = new Uint8Array(width * height);
  for (let row = 0; row < H; row++) {
    weighRow(field, W, H, row, step, worst.subarray(Math.floor(row / step) * width));
    yield;
  }
  const data = new Uint8Array(4 * width * height);
  for (let y = 0; y < height; y++) {
    paintRow(worst, width, height, y, data);
    yield;
  }
  return { data, width, height };
}

/** Raises the blocks of one row of cells to its worst buckets, which are places in `BUCKETS`. */
function weighRow(
  { meta, skin, climb, push, maxslope }: ReachField,
  W: number,
  H: number,
  row: number,
  step: number,
  worst: Uint8Array,
): void {
  const { blueClimbM, bluePushKm, blueMaxSlopeDeg, amberClimbM, amberPushKm, pushQuant } = RETURN_GEOMETRY;
  const blueClimb = Math.floor(blueClimbM / meta.quant);
  const amberClimb = Math.min(REACH_CAP - 1, Math.floor(amberClimbM / meta.quant));
  const bluePush = Math.floor((bluePushKm * 1000) / pushQuant);
  const amberPush = Math.floor((amberPushKm * 1000) / pushQuant);
  const planeSize = W * H;
  const clusterCount = meta.clusters.length;
  for (let column = 0; column < W; column++) {
    const block = (column / step) | 0;
    if (worst[block] === RED) continue;
    const cell = row * W + column;
    const at = clusterCount === 1 ? cell : resolveCluster(skin, cell, planeSize, clusterCount) * planeSize + cell;
    const climbSteps = climb[at]!;
    const pushSteps = push[at]!;
    // The two highest bytes stand for no figure and lie above the limits.
    if (skin[at]! >= REACH_CAP || climbSteps > amberClimb || pushSteps > amberPush) worst[block] = RED;
    else if (climbSteps > blueClimb || pushSteps > bluePush || maxslope[at]! > blueMaxSlopeDeg) worst[block] = AMBER;
  }
}

function paintRow(worst: Uint8Array, width: number, height: number, y: number, data: Uint8Array): void {
  for (let x = 0; x < width; x++) {
    const at = y * width + x;
    const own = worst[at]!;
    const west = x > 0 ? worst[at - 1]! : own;
    const east = x < width - 1 ? worst[at + 1]! : own;
    const north = y > 0 ? worst[at - width]! : own;
    const south = y < height - 1 ? worst[at + width]! : own;
    const isEdge = west !== own || east !== own || north !== own || south !== own;
    const touchesRed = own === RED || west === RED || east === RED || north === RED || south === RED;
    const colour = isEdge ? (touchesRed ? NO_RETURN : BORDER) : FILL[own]!;
    for (let channel = 0; channel < 4; channel++) data[4 * at + channel] = colour[channel]!;
  }
}

/** A colour as # and six digits in linear light, three channels from 0 to 255. */
export function srgbToLinear8(hex: string): [number, number, number] {
  const [r, g, b] = linearLight(hex);
  return [roundHalfUp(r * 255), roundHalfUp(g * 255), roundHalfUp(b * 255)];
}

/** The legend's colour for a bucket: its tint over grey ground. */
export function reachSwatch(bucket: ReachBucket): string {
  const weight = (REACH_MIX * REACH_TINT_ALPHA[bucket]) / 255;
  const tint = srgbToLinear8(REACH_TINT[bucket]);
  const channels = srgbToLinear8(SWATCH_GROUND).map((grey, i) => {
    const light = (grey + (tint[i]! - grey) * weight) / 255;
    const srgb = light < 0.0031308 ? light * 12.92 : 1.055 * light ** (1 / 2.4) - 0.055;
    return roundHalfUp(clamp(srgb, 0, 1) * 255)
      .toString(16)
      .padStart(2, '0');
  });
  return `#${channels.join('')}`;
}
