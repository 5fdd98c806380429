import { EARTH_DIAMETER_M } from '@/core/geo';
import type { TrackFix } from './trackTypes';

export const METRES_A_DEGREE = (Math.PI * EARTH_DIAMETER_M) / 360;

/** A stretch at an even pace: metres a second along the ground and upwards. */
export type Leg = { seconds: number; groundMs: number; vertMs: number };

export const WALK_START_MS = Date.UTC(2026, 0, 10, 0, 0, 0);

/** A made-up tour due north, for tests and benches: one fix every `stepS` seconds, from 500 m up. */
export function walk(legs: readonly Leg[], stepS = 3): TrackFix[] {
  const fixes: TrackFix[] = [{ lat: 43, lon: 142, ele: 500, t: WALK_START_MS }];
  for (const { seconds, groundMs, vertMs } of legs) {
    for (let s = stepS; s <= seconds; s += stepS) {
      const { lat, ele = 0, t } = fixes.at(-1)!;
      fixes.push({ lat: lat + (groundMs * stepS) / METRES_A_DEGREE, lon: 142, ele: ele + vertMs * stepS, t: t + stepS * 1000 });
    }
  }
  return fixes;
}

export const CLIMB: Omit<Leg, 'seconds'> = { groundMs: 0.8, vertMs: 0.1 };
export const RUN: Omit<Leg, 'seconds'> = { groundMs: 8, vertMs: -2 };
export const REST: Omit<Leg, 'seconds'> = { groundMs: 0, vertMs: 0 };
