import { roundHalfUp } from '@/core/numbers';
import type { SunTimes } from '@/core/sun';

export type Departure = { hour: number; isSunrise: boolean };

/** Sunrise, the whole hours from two before it to six after it, and an hour that was chosen for another day. */
export function departuresOf(daylight: SunTimes | null, chosenH: number | null = null): Departure[] {
  if (!daylight) return [];
  const { sunriseH } = daylight;
  const wholeHours = Array.from({ length: 9 }, (_, i) => Math.ceil(sunriseH) + i - 2).filter(
    (hour) => hour >= 0 && hour < 24 && !isSameHour(hour, sunriseH),
  );
  const isOffered = chosenH === null || [sunriseH, ...wholeHours].some((hour) => isSameHour(hour, chosenH));
  const others = isOffered ? wholeHours : [...wholeHours, chosenH];
  return [{ hour: sunriseH, isSunrise: true }, ...others.map((hour) => ({ hour, isSunrise: false }))].sort((a, b) => a.hour - b.hour);
}

/** `dayOver`: the sun has set, so that even a tour that ran late is over, and the next one needs another date. */
export type DeparturesLeft = 'sunrise' | 'later' | 'none' | 'dayOver';

/** Whether sunrise, or at least a later departure, is still to come at `hour` of the tour's own day. */
export function departuresLeft(daylight: SunTimes, chosenH: number | null, hour: number): DeparturesLeft {
  if (hour <= daylight.sunriseH) return 'sunrise';
  if (hour >= daylight.sunsetH) return 'dayOver';
  return departuresOf(daylight, chosenH).some((departure) => departure.hour > hour) ? 'later' : 'none';
}

/** Sunrise comes in hundredths of an hour. */
export const isSameHour = (a: number | null, b: number): boolean => a !== null && roundHalfUp(Math.abs(a - b), 4) <= 0.01;
