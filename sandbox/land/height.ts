import { fromSummitKm, massifM } from './massif';
import { furrows, hills, slope } from './noise';
import { eastKm, HEIGHT_KM, northKm, WIDTH_KM } from './plane';
import { inlandKm } from './regions';

/** [west, south, east, north] in degrees. */
export type Box = readonly [number, number, number, number];

/** Height above the sea of the made-up Hokkaido that every part of the sandbox shows; 0 at sea. */
export const heightM = (lat: number, lon: number): number => heightAt(eastKm(lon), northKm(lat), 0);

/**
 * Heights at width × height posts, those at the rim on the edges of the box; rows run south from the north-west corner.
 * A wide grid leaves out the gullies that are too narrow for its posts.
 */
export function heightGrid([west, south, east, north]: Box, width: number, height: number): Float32Array {
  const grid = new Float32Array(width * height);
  const [left, top] = [eastKm(west), northKm(north)];
  const stepX = (eastKm(east) - left) / (width - 1);
  const stepY = (northKm(south) - top) / (height - 1);
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) grid[row * width + column] = heightAt(left + column * stepX, top + row * stepY, -stepY);
  }
  return grid;
}

function heightAt(x: number, y: number, postKm: number): number {
  if (x < 0 || y < 0 || x > WIDTH_KM || y > HEIGHT_KM) return 0;
  const coastKm = inlandKm(x, y) + 0.8 * hills(x / 3.1, y / 3.1, 31) + 0.25 * hills(x / 0.9, y / 0.9, 32);
  if (coastKm <= 0) return 0;
  return Math.max(0.5, carvedM(x, y, postKm) * Math.min(1, coastKm / 0.5));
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
    // Flat land keeps no gullies, and the summits keep their true height.
    const strength = (depth * Math.min(1, summitKm / (0.2 + 0.7 * km)) * squared) / (squared + 0.03);
    height += 1000 * km * strength * furrows(x / km, y / km, slopeX / steep, slopeY / steep, i);
    slopeX += strength * slope.x;
    slopeY += strength * slope.y;
  }
  return height;
}
