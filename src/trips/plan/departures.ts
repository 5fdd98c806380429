import { roundHalfUp } from '@/core/numbers';
import type { SunTimes } from '@/core/sun';

export type Departure = { hour: number; isSunrise: boolean };

/** Sunrise, and the whole hours from two before it to six after it. */
export function departuresOf(daylight: SunTimes | null): Departure[] {
  if (!daylight) return [];
  const { sunriseH } = daylight;
  const wholeHours = Array.from({ length: 9 }, (_, i) => Math.ceil(sunriseH) + i - 2).filter(
    (hour) => hour >= 0 && hour < 24 && !isSameHour(hour, sunriseH),
  );
  return [{ hour: sunriseH, isSunrise: true }, ...wholeHours.map((hour) => ({ hour, isSunrise: false }))].sort((a, b) => a.hour - b.hour);
}

/** Sunrise comes in hundredths of an hour. */
export const isSameHour = (a: number | null, b: number): boolean => a !== null && roundHalfUp(Math.abs(a - b), 4) <= 0.01;
