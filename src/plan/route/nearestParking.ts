import type { ParkingSpot } from '@/core/areas/places';
import { haversineM } from '@/core/geo';
import { roundHalfUp } from '@/core/numbers';

export type NearParking = ParkingSpot & { km: number };

/** By straight distance; places equally far keep their order. */
export function nearestParking([lon, lat]: readonly [lon: number, lat: number], spots: readonly ParkingSpot[], count = 4): NearParking[] {
  return spots
    .map((spot) => ({ ...spot, km: roundHalfUp(haversineM(lat, lon, spot.lat, spot.lon) / 1000, 1) }))
    .sort((a, b) => a.km - b.km)
    .slice(0, count);
}
