import { type Box, lonLatFromXZ, type Place } from './geo';

/** One point of a planned line on the map. */
export type PlanLinePoint = Place & { eleM: number };

/**
 * Route points lie in the terrain's own frame: metres east and south of its centre (x and z), and above `baseM` (y).
 * What is no point, or repeats the last one, is left out.
 */
export function routeLonLat(
  points: readonly (readonly number[] | null | undefined)[],
  box: Box,
  [widthM, heightM]: readonly [widthM: number, heightM: number],
  baseM: number,
): PlanLinePoint[] {
  if (!(widthM > 0) || !(heightM > 0)) return [];
  const line: PlanLinePoint[] = [];
  for (const point of points) {
    const [x, y, z] = point ?? [];
    if (!isNumber(x) || !isNumber(y) || !isNumber(z)) continue;
    const { lon, lat } = lonLatFromXZ(box, widthM, heightM, x, z);
    const eleM = y + baseM;
    const last = line.at(-1);
    if (last?.lon !== lon || last.lat !== lat || last.eleM !== eleM) line.push({ lon, lat, eleM });
  }
  return line;
}

const isNumber = (value: unknown): value is number => Number.isFinite(value);
