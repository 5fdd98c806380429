import { ROSE_SECTORS, sectorOf } from '@/core/rose';

export type Compass = (typeof ROSE_SECTORS)[number];

/** A boundary between two sectors belongs to the next one clockwise. */
export function compass8(deg: number | null | undefined): Compass | null {
  return deg == null ? null : (ROSE_SECTORS[sectorOf(deg)] ?? null);
}

/** The direction that a slope faces when this wind, named by where it comes from, loads it with snow. */
export function loadedAspectDeg(windFromDeg: number | null | undefined): number | null {
  return windFromDeg == null ? null : (windFromDeg + 180) % 360;
}

/** East and north components of a wind: where it blows to. Only vectors can be averaged and interpolated. */
export type WindVector = readonly [east: number, north: number];

export function windVector(speed: number, fromDeg: number): WindVector {
  const from = (fromDeg * Math.PI) / 180;
  return [-speed * Math.sin(from), -speed * Math.cos(from)];
}

export const blendWinds = (a: WindVector, b: WindVector, part: number): WindVector => [
  a[0] + (b[0] - a[0]) * part,
  a[1] + (b[1] - a[1]) * part,
];

export const speedOf = ([east, north]: WindVector): number => Math.hypot(east, north);

export function fromDegOf([east, north]: WindVector): number {
  const deg = (Math.atan2(-east, -north) * 180) / Math.PI;
  return deg < 0 ? deg + 360 : deg;
}
