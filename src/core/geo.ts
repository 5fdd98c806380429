const RAD = Math.PI / 180;

/** Mean diameter of the Earth in great-circle distances. */
export const EARTH_DIAMETER_M = 12_742_000;
/** Equatorial radius in flat near-place distances. */
const FLAT_RADIUS_M = 6_378_137;

/** Great-circle distance by the haversine formula. */
export function haversineM(latA: number, lonA: number, latB: number, lonB: number): number {
  const dLat = Math.sin(((latB - latA) * RAD) / 2);
  const dLon = Math.sin(((lonB - lonA) * RAD) / 2);
  const h = dLat * dLat + Math.cos(latA * RAD) * Math.cos(latB * RAD) * dLon * dLon;
  return EARTH_DIAMETER_M * Math.asin(Math.min(1, Math.sqrt(h)));
}

/** Distance on a plane that touches the Earth at the first point: right for places near each other. */
export function flatDistanceM(latA: number, lonA: number, latB: number, lonB: number): number {
  const x = (lonB - lonA) * RAD * Math.cos(latA * RAD);
  const y = (latB - latA) * RAD;
  return FLAT_RADIUS_M * Math.hypot(x, y);
}
