const RAD = Math.PI / 180;

/** [west, south, east, north] in degrees. */
export type Box = readonly [west: number, south: number, east: number, north: number];

export type Place = { lat: number; lon: number };

/** An edge belongs to its box. */
export const isInBox = ([west, south, east, north]: Box, lon: number, lat: number): boolean =>
  lon >= west && lon <= east && lat >= south && lat <= north;

export const WORLD: Box = [-180, -90, 180, 90];

/** Whether something from outside names a place on Earth. */
export const isPlace = <Value extends { lat?: unknown; lon?: unknown }>(value: Value): value is Value & Place =>
  typeof value.lat === 'number' && typeof value.lon === 'number' && isInBox(WORLD, value.lon, value.lat);

/** To be read, and read out: to about a metre. */
export const coordinatesText = ({ lat, lon }: Place): string => `${lat.toFixed(5)}, ${lon.toFixed(5)}`;

/** The place of a point in the frame of a terrain: metres from the centre of its box, x to the east and z to the south. */
export const lonLatFromXZ = ([west, south, east, north]: Box, metricW: number, metricH: number, x: number, z: number): Place => ({
  lon: west + (x / metricW + 0.5) * (east - west),
  lat: north - (z / metricH + 0.5) * (north - south),
});

/** Mean diameter of the Earth in great-circle distances. */
export const EARTH_DIAMETER_M = 12_742_000;
/** A degree of latitude, and one of longitude at the equator. */
export const M_PER_DEG_LAT = 111_320;
/** The same unrounded: flat distances are those on a sphere of the equatorial radius. */
export const FLAT_M_PER_DEG = 6_378_137 * RAD;

/** Great-circle distance by the haversine formula. */
export function haversineM(latA: number, lonA: number, latB: number, lonB: number): number {
  const dLat = Math.sin(((latB - latA) * RAD) / 2);
  const dLon = Math.sin(((lonB - lonA) * RAD) / 2);
  const h = dLat * dLat + Math.cos(latA * RAD) * Math.cos(latB * RAD) * dLon * dLon;
  return EARTH_DIAMETER_M * Math.asin(Math.min(1, Math.sqrt(h)));
}

export const haversine = (a: Place, b: Place): number => haversineM(a.lat, a.lon, b.lat, b.lon);

/** Distance on a plane that lies at the middle latitude: right for places near each other. */
export function flatDistanceM(latA: number, lonA: number, latB: number, lonB: number): number {
  return FLAT_M_PER_DEG * Math.hypot((lonB - lonA) * Math.cos(((latA + latB) / 2) * RAD), latB - latA);
}

/** The direction from the first place to the second, clockwise from north, on the same plane. */
export function flatBearingDeg(latA: number, lonA: number, latB: number, lonB: number): number {
  const east = (lonB - lonA) * Math.cos(((latA + latB) / 2) * RAD);
  return (Math.atan2(east, latB - latA) / RAD + 360) % 360;
}
