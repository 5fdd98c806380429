import { clamp } from '@/core/numbers';
import { type TerrainMeta, terrainGrid } from '@/terrain/terrainMeta';

// The scale of the 3D view. The camera's distance counts in units of 2.3 terrain radii.

/** Vertical. */
export const MAP3D_FOV_DEG = 50;
const DIST_UNIT_R = 2.3;
/** The closest zoom still shows this many posts of the height grid, or texels of the picture on it. */
export const ZOOM_FLOOR_POSTS = 80;
export const ZOOM_FLOOR_TEXELS = 255;
const DIST_MIN_MOST = 0.35;
/** The largest radius of a symbol, as a share of the view's half height. */
export const SYMBOL_MAX_FRAC = 0.025;
export const PROJ_YY_50 = 1 / Math.tan((25 * Math.PI) / 180);
/** Of a route, in metres. */
export const TUBE_RADIUS = 11;

/** Half the terrain's longer side, in metres. */
export const terrainRadius = ({ metric }: TerrainMeta): number => 0.5 * Math.max(metric[0], metric[1]);

/** Metres between the camera and what it looks at. */
export const orbitRadiusM = (radiusM: number, dist: number): number => DIST_UNIT_R * radiusM * dist;

export function demSpacing(meta: TerrainMeta): number {
  const [width, height] = terrainGrid(meta);
  return (meta.metric[0] / width + meta.metric[1] / height) / 2;
}

/** Metres a texel of a picture that covers the terrain. */
export const drapeTexel = ({ metric }: TerrainMeta, width: number, height: number): number | null =>
  width > 0 && height > 0 ? (metric[0] / width + metric[1] / height) / 2 : null;

/** How close the camera may come before it only enlarges what the data does not have. */
export function minOrbitDist(meta: TerrainMeta, texelM: number | null = null): number {
  const shownM = texelM !== null && texelM > 0 ? ZOOM_FLOOR_TEXELS * texelM : ZOOM_FLOOR_POSTS * demSpacing(meta);
  return Math.min(DIST_MIN_MOST, shownM / 0.933 / orbitRadiusM(terrainRadius(meta), 1));
}

const spanPerM = (fovDeg: number): number => 2 * Math.tan((fovDeg * Math.PI) / 360);

/** What the view shows from north to south at this distance, in metres. */
export const orbitSpanM = (meta: TerrainMeta, dist: number, fovDeg = MAP3D_FOV_DEG): number =>
  spanPerM(fovDeg) * orbitRadiusM(terrainRadius(meta), dist);

export function orbitDistForSpanM(meta: TerrainMeta, spanM: number, fovDeg = MAP3D_FOV_DEG): number {
  const radiusM = terrainRadius(meta);
  return radiusM > 0 && spanM > 0 ? spanM / (spanPerM(fovDeg) * orbitRadiusM(radiusM, 1)) : 1;
}

/** Markers shrink as the camera comes closer than it starts. */
export const symbolScale = (dist: number): number => clamp(dist, 0, 1);

/** Clouds and arrows around the mountain give way to a camera that comes near. */
export function ringFade(dist: number): number {
  const t = clamp((dist - 0.55) / 0.4, 0, 1);
  return 0.1 + 0.9 * t * t * (3 - 2 * t);
}

export const symbolRadius = (radiusM: number, depthM: number, projYY = PROJ_YY_50): number =>
  Math.min(radiusM, (SYMBOL_MAX_FRAC * depthM) / Math.max(projYY, 0.0001));
