import { type Box, isInBox, type Place } from '@/core/geo';
import { clamp, roundHalfUp } from '@/core/numbers';

// Places in a grid whose outermost samples lie on the edges of its box. The terrain frame counts metres from the centre of
// the grid, x to the east and z to the south.

/** The cell nearest to a point; null outside the box. */
export function cellFromLonLat(box: Box, W: number, H: number, lon: number, lat: number): number | null {
  if (!isInBox(box, lon, lat)) return null;
  const [west, south, east, north] = box;
  const column = roundHalfUp(((lon - west) / (east - west)) * (W - 1));
  const row = roundHalfUp(((north - lat) / (north - south)) * (H - 1));
  return row * W + column;
}

export const lonLatFromCell = ([west, south, east, north]: Box, W: number, H: number, cell: number): Place => ({
  lon: west + ((cell % W) / (W - 1)) * (east - west),
  lat: north - (Math.floor(cell / W) / (H - 1)) * (north - south),
});

/** Column and row of a point in the terrain frame, whole but not kept inside the grid. */
export const columnRowFromXZ = (x: number, z: number, W: number, H: number, metricW: number, metricH: number): [number, number] => [
  roundHalfUp((x / metricW + 0.5) * (W - 1)),
  roundHalfUp((z / metricH + 0.5) * (H - 1)),
];

/** The cell nearest to a point in the terrain frame, also for one outside the grid. */
export function cellFromXZ(x: number, z: number, W: number, H: number, metricW: number, metricH: number): number {
  const [column, row] = columnRowFromXZ(x, z, W, H, metricW, metricH);
  return clamp(row, 0, H - 1) * W + clamp(column, 0, W - 1);
}
