import { M_PER_DEG_LAT } from '@/core/geo';
import { hills } from './land/noise';

/** Some 4 m, which change within a minute: added up every three seconds, an hour at rest is 2 km long. */
const driftM = (second: number, axis: number): number => 18 * hills(second / 40, 0.5, axis) + 6 * hills(second / 7, 0.5, -axis);

/** A place as a real phone tells it, so many seconds into the day. */
export function drifted<Position extends { latitude: number; longitude: number; altitude: number }>(
  at: Position,
  second: number,
): Position {
  const { latitude, longitude, altitude } = at;
  const eastDeg = driftM(second, 1) / M_PER_DEG_LAT / Math.cos((latitude * Math.PI) / 180);
  return {
    ...at,
    latitude: latitude + driftM(second, 2) / M_PER_DEG_LAT,
    longitude: longitude + eastDeg,
    altitude: altitude + driftM(second, 3),
  };
}
