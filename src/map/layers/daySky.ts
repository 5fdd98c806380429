import { type SkyVerdict, skyOfHour } from '@/conditions/captions';
import type { CloudForecast } from '@/conditions/clouds';
import { stampInJapan } from '@/core/calendar';
import { clamp } from '@/core/numbers';
import type { ForecastState } from './useCloudForecast';

export const SKY_SWATCH: Readonly<Record<SkyVerdict, string>> = { clear: '#5fb3e8', partial: '#d9b36b', covered: '#8f9aa8' };

/** An hour of daylight. */
export type SkySegment = {
  /** Its length in hours, for its width in a bar. */
  flex: number;
  sky: SkyVerdict | null;
  /** Not from the high-resolution model. */
  reference: boolean;
};

const LEAST_FLEX = 0.1;

/** One day of the forecast from sunrise to sunset. */
export function cloudDaySegments(forecast: CloudForecast | null, day: number): SkySegment[] {
  const { sunriseH = Number.NaN, sunsetH = Number.NaN } = forecast?.days[day] ?? {};
  if (!forecast || !(sunsetH > sunriseH)) return [];
  const firstH = Math.floor(sunriseH);
  return Array.from({ length: Math.ceil(sunsetH) - firstH }, (_, i) => {
    const clockH = firstH + i;
    const hour = forecast.hours[day * 24 + clamp(clockH, 0, 23)];
    const lightH = Math.min(clockH + 1, sunsetH) - Math.max(clockH, sunriseH);
    return { flex: Math.max(LEAST_FLEX, lightH), sky: skyOfHour(hour), reference: hour?.msmValid !== true };
  });
}

/** Today's sky as the dock shows it. */
export type RestStrip =
  | { kind: 'sentence'; sentence: Exclude<ForecastState, 'ready'> }
  | { kind: 'none' }
  | {
      kind: 'strip';
      segs: SkySegment[];
      /** Where in the daylight it is now, from 0 to 1. */
      nowFrac: number;
      /** The side on which the word for now stands at its tick, so that it stays within the bar. */
      tickAlign: 'start' | 'center' | 'end';
      daylight: boolean;
      /** At this hour. */
      sky: SkyVerdict | null;
    };

export const REST_TICK_EDGE = 0.12;

export function cloudRestStrip(forecast: CloudForecast | null, state: ForecastState, nowMs: number): RestStrip {
  if (!forecast) return { kind: 'sentence', sentence: state === 'ready' ? 'loading' : state };
  const { date, hour } = japanClock(nowMs);
  const day = forecast.days.findIndex((known) => known.date === date);
  if (day < 0) return { kind: 'none' };
  const segs = cloudDaySegments(forecast, day);
  const { sunriseH, sunsetH } = forecast.days[day]!;
  const hasScale = segs.length > 0;
  const nowFrac = hasScale ? clamp((hour - sunriseH) / (sunsetH - sunriseH), 0, 1) : 0;
  return {
    kind: 'strip',
    segs,
    nowFrac,
    tickAlign: nowFrac < REST_TICK_EDGE ? 'start' : nowFrac > 1 - REST_TICK_EDGE ? 'end' : 'center',
    daylight: hasScale && sunriseH <= hour && hour <= sunsetH,
    sky: skyOfHour(forecast.hours[day * 24 + Math.floor(hour)]),
  };
}

/** Date and decimal hour in Japan; an empty date when there is no such time. */
export function japanClock(ms: number): { date: string; hour: number } {
  const stamp = stampInJapan(ms);
  return { date: stamp.slice(0, 10), hour: Number(stamp.slice(11, 13)) + Number(stamp.slice(14, 16)) / 60 };
}
