import { roundHalfUp } from '@/core/numbers';
import type { ElevationBand } from '@/core/rose';
import { type SolarPos, SUN_RISE_ALT_DEG, type SunTimes, solarDaylight, solarPos, sunSteps } from '@/core/sun';
import { areUsable } from './daylight';

const RAD = Math.PI / 180;

/** The most sections of a route that are given sun times. */
export const SUN_MAX_SLOPES = 6;

export type SunSpan = { fromH: number; toH: number };

export type SlopeSection = {
  /** Index in the route's list of sections. */
  i: number;
  slopeDeg: number;
  aspectDeg: number;
  band: ElevationBand | null;
};

/** When the sun strikes a slope's own plane. */
export type SlopeSun = SlopeSection & {
  spans: SunSpan[];
  hoursInSun: number;
  firstH: number | null;
  lastH: number | null;
  /** Hours in the sun during the tour; null without a tour window. */
  inWindowH: number | null;
};

export type PlanSun = {
  date: string;
  /** The sun rises on this day, or never sets. */
  sunUp: boolean;
  dayFromH: number;
  dayToH: number;
  /** The day's ends were given, not computed here. */
  daylightGiven: boolean;
  maxAltDeg: number;
  slopes: SlopeSun[];
  omittedN: number;
  windowFromH: number | null;
  windowToH: number | null;
};

type SunSample = SolarPos & { hour: number };

/** The cosine of the angle at which the sun meets the slope's plane; above 0 the plane is lit. */
export function sunOnSlopeCos(altDeg: number, azDeg: number, slopeDeg: number, aspectDeg: number): number {
  const alt = altDeg * RAD;
  const slope = slopeDeg * RAD;
  return Math.cos(slope) * Math.sin(alt) + Math.sin(slope) * Math.cos(alt) * Math.cos((azDeg - aspectDeg) * RAD);
}

export const slopeSunSpans = (
  lat: number,
  lon: number,
  date: string,
  slopeDeg: number,
  aspectDeg: number,
  fromH: number,
  toH: number,
  offsetH?: number,
): SunSpan[] => litSpans(sunBetween(lat, lon, date, fromH, toH, offsetH), slopeDeg, aspectDeg, toH);

/**
 * The sun on the given sections of a route. It knows neither cloud nor the shadow of a ridge. `window` is the tour from
 * departure to return; `totalN` counts the route's sections when only some of them are given.
 */
export function buildPlanSun(
  [lon, lat]: readonly [lon: number, lat: number],
  date: string,
  sections: readonly SlopeSection[],
  daylight: SunTimes | null,
  window: { startH: number; endH: number } | null,
  { totalN = sections.length, tzOffsetH }: { totalN?: number; tzOffsetH?: number } = {},
): PlanSun | null {
  if (sections.length === 0 || !Number.isFinite(lon) || !Number.isFinite(lat)) return null;
  const maxAltDeg = Math.max(...sunSteps(0, 24).map((hour) => solarPos(lat, lon, date, hour, tzOffsetH).altDeg));
  const own = solarDaylight(lat, lon, date, tzOffsetH);
  const neverSets = own === null && maxAltDeg > SUN_RISE_ALT_DEG;
  const daylightGiven = areUsable(daylight);
  const day = daylightGiven ? daylight : (own ?? { sunriseH: 0, sunsetH: neverSets ? 24 : 0 });
  const sunUp = own !== null || neverSets;
  const samples = sunUp && day.sunsetH > day.sunriseH ? sunBetween(lat, lon, date, day.sunriseH, day.sunsetH, tzOffsetH) : [];
  // Past midnight there is no more sun of this day to count.
  const tour = window && { startH: window.startH, endH: Math.min(window.endH, 24) };
  const slopes = sections.slice(0, SUN_MAX_SLOPES).map((section) => {
    const spans = litSpans(samples, section.slopeDeg, section.aspectDeg, day.sunsetH);
    return {
      ...section,
      spans,
      hoursInSun: hoursWithin(spans, 0, 24),
      firstH: spans[0]?.fromH ?? null,
      lastH: spans.at(-1)?.toH ?? null,
      inWindowH: tour && hoursWithin(spans, tour.startH, tour.endH),
    };
  });
  return {
    date,
    sunUp,
    dayFromH: roundHalfUp(day.sunriseH, 2),
    dayToH: roundHalfUp(day.sunsetH, 2),
    daylightGiven,
    maxAltDeg: roundHalfUp(maxAltDeg, 1),
    slopes,
    omittedN: Math.max(0, totalN - slopes.length),
    windowFromH: tour?.startH ?? null,
    windowToH: tour?.endH ?? null,
  };
}

const sunBetween = (lat: number, lon: number, date: string, fromH: number, toH: number, offsetH?: number): SunSample[] =>
  sunSteps(fromH, toH).map((hour) => {
    const { altDeg, azDeg } = solarPos(lat, lon, date, hour, offsetH);
    return { hour, altDeg, azDeg };
  });

/** A span ends at the first sample in the shade, the last one at `toH`. */
function litSpans(samples: readonly SunSample[], slopeDeg: number, aspectDeg: number, toH: number): SunSpan[] {
  const spans: SunSpan[] = [];
  let fromH: number | null = null;
  const close = (endH: number) => {
    if (fromH !== null) spans.push({ fromH: roundHalfUp(fromH, 2), toH: roundHalfUp(endH, 2) });
    fromH = null;
  };
  for (const { hour, altDeg, azDeg } of samples) {
    if (altDeg > 0 && sunOnSlopeCos(altDeg, azDeg, slopeDeg, aspectDeg) > 0) fromH ??= hour;
    else close(hour);
  }
  close(toH);
  return spans;
}

function hoursWithin(spans: readonly SunSpan[], startH: number, endH: number): number {
  const hours = spans.map(({ fromH, toH }) => Math.max(0, Math.min(toH, endH) - Math.max(fromH, startH)));
  return roundHalfUp(
    hours.reduce((sum, hour) => sum + hour, 0),
    2,
  );
}
