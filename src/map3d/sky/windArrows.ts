import type { CloudFrame } from '@/conditions/cloudFrame';
import { clamp } from '@/core/numbers';
import { type TerrainData, terrainGrid } from '@/terrain/terrainMeta';

export const WIND_RING_SECTORS = 8;
/** The wind at which an arrow has its full length and opacity. */
const WIND_FULL_KMH = 60;
const WIND_MIN_LEN = 0.4;
const WIND_MIN_OPACITY = 0.35;
const WIND_MAX_OPACITY = 0.95;
/** Of the ring, in terrain radii. */
const WIND_RING_DIST = 1.12;
const SUMMIT_ARROW_CLEARANCE_M = 60;

/** `length` is a part of the longest arrow. `yaw` turns an arrow that points south to where the wind blows, in radians. */
export type WindArrow = { length: number; opacity: number; yaw: number };

export type WindRingLayout = {
  /** From north clockwise; null where the wind is unknown. */
  ring: (WindArrow | null)[];
  summit: WindArrow | null;
  summitElevationM: number;
};

export function windArrow(speedKmh: number | null | undefined, fromDeg: number | null | undefined): WindArrow | null {
  if (!isFigure(speedKmh) || !isFigure(fromDeg) || speedKmh < 0) return null;
  const strength = clamp(speedKmh / WIND_FULL_KMH, 0, 1);
  return {
    length: WIND_MIN_LEN + (1 - WIND_MIN_LEN) * strength,
    opacity: WIND_MIN_OPACITY + (WIND_MAX_OPACITY - WIND_MIN_OPACITY) * strength,
    yaw: (-fromDeg * Math.PI) / 180,
  };
}

const isFigure = (value: number | null | undefined): value is number => Number.isFinite(value);

/** Arrows for the wind around a peak and over its summit, where the ridge wind counts first. */
export function windRingLayout(frame: CloudFrame | null, summitM: number): WindRingLayout {
  const ridge = windArrow(frame?.ridgeWindKmh, frame?.ridgeWindFromDeg);
  const ridgeM = (ridge && frame?.ridgeHeightM) ?? 0;
  return {
    ring: Array.from({ length: WIND_RING_SECTORS }, (_, sector) => {
      const wind = frame?.sectors[sector];
      return windArrow(wind?.windKmh, wind?.windFromDeg);
    }),
    summit: ridge ?? windArrow(frame?.windKmh, frame?.windFromDeg),
    summitElevationM: Math.max(ridgeM, summitM + SUMMIT_ARROW_CLEARANCE_M),
  };
}

export function windRingPoint(bearingDeg: number, radiusM: number): { x: number; z: number } {
  const bearing = (bearingDeg * Math.PI) / 180;
  return { x: Math.sin(bearing) * WIND_RING_DIST * radiusM, z: -Math.cos(bearing) * WIND_RING_DIST * radiusM };
}

/** Where the highest post stands in the terrain frame; of several, the first from the north-west. */
export function summitXZ({ meta, heights }: TerrainData): { x: number; z: number } {
  const [W, H] = terrainGrid(meta);
  let highest = 0;
  for (let i = 0; i < heights.length && heights[highest]! < 65535; i++) {
    if (heights[i]! > heights[highest]!) highest = i;
  }
  return {
    x: ((highest % W) / (W - 1) - 0.5) * meta.metric[0],
    z: (Math.floor(highest / W) / (H - 1) - 0.5) * meta.metric[1],
  };
}
