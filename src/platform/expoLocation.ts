import { Accuracy, type LocationObject } from 'expo-location';
import type { LocationAccuracy, PhoneLocation, WatchOptions } from './contract';

export const ACCURACY: Record<LocationAccuracy, Accuracy> = { balanced: Accuracy.Balanced, high: Accuracy.High };

export const locationRequest = ({ accuracy, intervalMs, distanceM }: WatchOptions) => ({
  accuracy: ACCURACY[accuracy],
  timeInterval: intervalMs,
  distanceInterval: distanceM,
});

/** Android writes 0 for what a fix does not hold; this gives the unknown back its null. */
export function phoneLocation({ coords, timestamp }: LocationObject): PhoneLocation {
  const { latitude, longitude, altitude, altitudeAccuracy, accuracy, speed, heading } = coords;
  return {
    coords: {
      latitude,
      longitude,
      altitude: altitude || altitudeAccuracy ? altitude : null,
      accuracy: accuracy || null,
      speed,
      heading: heading || speed ? heading : null,
    },
    timestamp,
  };
}
