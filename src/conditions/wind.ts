import { sectorOf } from '@/core/rose';

const COMPASS = ['N', 'NE', 'E', 'SE', 'S', 'SW', 'W', 'NW'] as const;

/** The same names in every language. */
export type Compass = (typeof COMPASS)[number];

/** A boundary between two sectors belongs to the next one clockwise. */
export function compass8(deg: number | null | undefined): Compass | null {
  return deg == null ? null : (COMPASS[sectorOf(deg)] ?? null);
}

/** The direction that a slope faces when this wind, named by where it comes from, loads it with snow. */
export function loadedAspectDeg(windFromDeg: number | null | undefined): number | null {
  return windFromDeg == null ? null : (windFromDeg + 180) % 360;
}
