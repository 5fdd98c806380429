import { Vector3 } from 'three';
import type { Pair } from '@/terrain/terrainMeta';
import { solarAltAz } from './sun';

/** The first picture of a run of the app comes up like a sunrise. Later ones have their full light at once. */
export const dawn = { revealed: false };

/** Towards the sun as it stands in the picture, also while it rises. */
export const shownSun = new Vector3(0, 1, 0);

export const DAWN_S = 4.2;
/** The picture waits this long for the ground's own colours. */
export const DAWN_WAIT_S = 6;

const STEP_MS = 15 * 60_000;
const MOST_STEPS = 48;
const DARK_ALT = 0.02;

/** The last quarter of an hour before an instant at which the sun was not up yet. */
export function beforeSunrise([lon, lat]: Pair, whenMs: number): number {
  for (let step = 1; step <= MOST_STEPS; step++) {
    if (solarAltAz(lat, lon, whenMs - step * STEP_MS).alt < DARK_ALT) return whenMs - step * STEP_MS;
  }
  return whenMs - MOST_STEPS * STEP_MS;
}
