import type { CloudDay } from '@/conditions/clouds';
import { clamp, roundHalfUp } from '@/core/numbers';

// The first time the weather panel opens, its slider runs over the day once, to show that it can be moved.

type Daylight = Pick<CloudDay, 'sunriseH' | 'sunsetH'>;

/** Where the weather panel opens: now, or the next daylight. `days` begins today. */
export function cloudPanelOpening(days: readonly Daylight[], nowH: number): { day: number; hour: number } {
  const [today, tomorrow] = days as [Daylight, ...Daylight[]];
  if (nowH < today.sunriseH) return { day: 0, hour: today.sunriseH };
  if (nowH <= today.sunsetH) return { day: 0, hour: clamp(roundHalfUp(nowH * 4) / 4, today.sunriseH, today.sunsetH) };
  return tomorrow ? { day: 1, hour: tomorrow.sunriseH } : { day: 0, hour: today.sunsetH };
}

/** The hour shown at a point of the sweep, which runs from 0 to 1. */
export type SweepKey = { at: number; h: number };

export type SweepPlan =
  { keys: SweepKey[]; reason: null } | { keys: null; reason: 'seen' | 'already' | 'motion-unknown' | 'reduce-motion' | 'no-daylight' };

export const CLOUD_SWEEP_MS = 3500;
export const CLOUD_SWEEP_MIN_SPAN_H = 0.5;

/** From sunrise to sunset and back to where the slider rests, at an even pace. */
export function cloudSweepKeys(day: Daylight | null, restH: number): SweepKey[] | null {
  const { sunriseH, sunsetH } = day ?? { sunriseH: Number.NaN, sunsetH: Number.NaN };
  const spanH = sunsetH - sunriseH;
  if (!Number.isFinite(restH) || !(spanH >= CLOUD_SWEEP_MIN_SPAN_H)) return null;
  const rest = clamp(restH, sunriseH, sunsetH);
  const backH = sunsetH - rest;
  const there = [
    { at: 0, h: sunriseH },
    { at: spanH / (spanH + backH), h: sunsetH },
  ];
  return backH === 0 ? there : [...there, { at: 1, h: rest }];
}

export function cloudSweepPlan(opening: {
  /** The user has not yet seen that the slider moves. */
  introPending: boolean;
  sweptThisMount: boolean;
  /** Null while it is not known. */
  reduceMotion: boolean | null;
  day: Daylight | null;
  restH: number;
}): SweepPlan {
  const { introPending, sweptThisMount, reduceMotion, day, restH } = opening;
  if (!introPending) return { keys: null, reason: 'seen' };
  if (sweptThisMount) return { keys: null, reason: 'already' };
  if (reduceMotion === null) return { keys: null, reason: 'motion-unknown' };
  if (reduceMotion) return { keys: null, reason: 'reduce-motion' };
  const keys = cloudSweepKeys(day, restH);
  return keys ? { keys, reason: null } : { keys, reason: 'no-daylight' };
}

const fraction = (value: number): number => (Number.isFinite(value) ? clamp(value, 0, 1) : 0);

export function easeInOut(value: number): number {
  const t = fraction(value);
  return t < 0.5 ? 4 * t ** 3 : 1 - (2 - 2 * t) ** 3 / 2;
}

/** Each leg starts and ends slowly, so that the slider is seen to turn at sunset. */
export function sweepHourAt(keys: readonly SweepKey[], progress: number): number {
  const p = fraction(progress);
  const end = keys.findIndex(({ at }, i) => i > 0 && p <= at);
  const [from, to] = [keys[end - 1], keys[end]];
  if (!from || !to) return keys.at(-1)?.h ?? Number.NaN;
  return from.h + (to.h - from.h) * easeInOut((p - from.at) / (to.at - from.at));
}
