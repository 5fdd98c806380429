import type { Box } from '@/core/geo';
import { withLakeM } from './lakes';
import { fromSummitKm, massifM } from './massif';
import { furrows, hills, slope } from './noise';
import { eastKm, HEIGHT_KM, northKm, WIDTH_KM } from './plane';
import { inlandKm } from './regions';

/** Height above the sea of the made-up Hokkaido that every part of the sandbox shows; 0 at sea. */
export const heightM = (lat: number, lon: number): number => heightAt(eastKm(lon), northKm(lat), 0);

/** Heights at width × height posts, those at the rim on the edges of the box; rows run south from the north-west corner. */
export function heightGrid([west, south, east, north]: Box, width: number, height: number): Float32Array {
  const between = (from: number, to: number, count: number) =>
    Float64Array.from({ length: count }, (_, i) => from + ((to - from) * i) / (count - 1));
  return heightsAt(between(north, south, height), between(west, east, width));
}

/** Heights where each latitude crosses each longitude. Posts far apart leave out the gullies too narrow for them. */
export function heightsAt(lats: Float64Array, lons: Float64Array): Float32Array {
  const heights = new Float32Array(lats.length * lons.length);
  const xs = lons.map(eastKm);
  const ys = lats.map(northKm);
  const postKm = Math.abs(ys[1]! - ys[0]!);
  let i = 0;
  for (const y of ys) {
    for (const x of xs) heights[i++] = heightAt(x, y, postKm);
  }
  return heights;
}

function heightAt(x: number, y: number, postKm: number): number {
  if (x < 0 || y < 0 || x > WIDTH_KM || y > HEIGHT_KM) return 0;
  const coastKm = inlandKm(x, y) + 0.8 * hills(x / 3.1, y / 3.1, 31) + 0.25 * hills(x / 0.9, y / 0.9, 32);
  if (coastKm <= 0) return 0;
  return withLakeM(x, y, Math.max(0.5, carvedM(x, y, postKm) * Math.min(1, coastKm / 0.5)));
}

/** From the widest gullies to the finest: their spacing, and their depth as a share of it. */
const GULLIES = [
  { km: 2.1, depth: 0.055 },
  { km: 0.95, depth: 0.055 },
  { km: 0.42, depth: 0.045 },
  { km: 0.2, depth: 0.03 },
  { km: 0.095, depth: 0.018 },
  { km: 0.045, depth: 0.01 },
] as const;

const SLOPE_OVER_KM = 0.03;

/** The land without its narrower gullies, which reach as far below this as they are deep. */
export const broadM = (x: number, y: number): number => carvedM(x, y, 0.3);

/** The massif as water has shaped it: gullies run down the slope, finer ones down the sides of the wider ones. */
function carvedM(x: number, y: number, postKm: number): number {
  let height = massifM(x, y);
  let slopeX = (massifM(x + SLOPE_OVER_KM, y) - height) / (1000 * SLOPE_OVER_KM);
  let slopeY = (massifM(x, y + SLOPE_OVER_KM) - height) / (1000 * SLOPE_OVER_KM);
  const summitKm = fromSummitKm(x, y);
  for (let i = 0; i < GULLIES.length; i++) {
    const { km, depth } = GULLIES[i]!;
    const squared = slopeX * slopeX + slopeY * slopeY;
    if (km < 2 * postKm || squared < 1e-8) break;
    const steep = Math.sqrt(squared);
    // The summits keep their true height, and flat land, where "down" turns from post to post, keeps no gullies.
    const untouched = Math.min(1, summitKm / (0.2 + 0.7 * km));
    const certain = (squared * squared) / (squared * squared + 0.00004);
    const strength = (1.25 * depth * untouched * certain * steep) / (steep + 0.15);
    height += 1000 * km * strength * furrows(x / km, y / km, slopeX / steep, slopeY / steep, i);
    slopeX += strength * slope.x;
    slopeY += strength * slope.y;
  }
  return height;
}
