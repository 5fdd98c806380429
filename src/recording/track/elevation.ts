import type { TrackFix } from './trackTypes';

/** Time constant of the smoothing; also how long a new level must last before it is accepted. */
export const ELE_TAU_S = 25;
/** Ups and downs smaller than this are noise of the receiver. */
export const ELE_THRESHOLD_M = 5;
/** Among trees or rocks the noise is greater: it grows with the radius in which the place lies. */
const NOISE_PER_ACCURACY = 0.7;
/** Nobody climbs or falls faster than this: such an elevation is a spike. */
export const MAX_VERT_RATE_MS = 12;

/** Weight of a new elevation when its step has no usable time. */
const TIMELESS_WEIGHT = 0.12;

/** The filter that turns noisy elevations into metres climbed and descended. */
export type EleAcc = {
  /** The smoothed elevation up to which ascent and descent are counted. */
  ref: number | null;
  smooth: number | null;
  /** The last elevation that was not rejected. */
  raw: number | null;
  /** Seconds since `raw` in which every elevation was rejected. */
  rejectedS: number;
  ascentM: number;
  descentM: number;
};

export const newEleAcc = (): EleAcc => ({ ref: null, smooth: null, raw: null, rejectedS: 0, ascentM: 0, descentM: 0 });

/** Begins anew on the next elevation and keeps what was counted. */
export function restartEle(acc: EleAcc): void {
  acc.ref = null;
  acc.smooth = null;
  acc.raw = null;
  acc.rejectedS = 0;
}

/** Feeds one elevation, taken `stepS` seconds after the fix before it. */
export function stepEle(acc: EleAcc, ele: number | null | undefined, stepS: number, accuracyM = 0): void {
  if (ele == null || !Number.isFinite(ele)) return;
  if (acc.raw !== null && stepS > 0 && Math.abs(ele - acc.raw) / stepS > MAX_VERT_RATE_MS) {
    acc.rejectedS += stepS;
    if (acc.rejectedS < ELE_TAU_S) return;
    // Too long for a spike: it was the old level that was wrong, as with the first altitude after a cold start.
    restartEle(acc);
  }
  acc.raw = ele;
  acc.rejectedS = 0;
  acc.smooth = acc.smooth === null ? ele : smoothed(acc.smooth, ele, stepS);
  acc.ref ??= acc.smooth;

  const change = acc.smooth - acc.ref;
  if (Math.abs(change) <= Math.max(ELE_THRESHOLD_M, NOISE_PER_ACCURACY * accuracyM)) return;
  if (change > 0) acc.ascentM += change;
  else acc.descentM -= change;
  acc.ref = acc.smooth;
}

/** One smoothed elevation a fix. Fixes without one hold the last value, those at the beginning the first that comes. */
export function smoothSeries(fixes: readonly TrackFix[]): number[] {
  let level = fixes.find(hasElevation)?.ele ?? 0;
  return fixes.map((fix, i) => {
    if (hasElevation(fix)) level = smoothed(level, fix.ele, i > 0 ? (fix.t - fixes[i - 1]!.t) / 1000 : 0);
    return level;
  });
}

export const hasElevation = (fix: TrackFix): fix is TrackFix & { ele: number } => Number.isFinite(fix.ele);

function smoothed(level: number, ele: number, stepS: number): number {
  const weight = stepS > 0 ? 1 - Math.exp(-stepS / ELE_TAU_S) : TIMELESS_WEIGHT;
  return level + weight * (ele - level);
}
