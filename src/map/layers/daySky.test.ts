import { expect, it } from 'vitest';
import type { CloudForecast } from '@/conditions/clouds';
import { cloudDaySegments, cloudRestStrip } from './daySky';

const hour = { summitInCloud: false, lowPct: 0, midPct: 0, highPct: 0, msmValid: true };
const forecast = {
  days: [{ date: '2026-01-15', sunriseH: 6.7, sunsetH: 16 + 5 / 60 }],
  hours: Array.from({ length: 23 }, (_, h) => (h === 9 ? { ...hour, summitInCloud: true, msmValid: false } : hour)),
} as unknown as CloudForecast;

it('cuts the day at its sunrise and sunset', () => {
  const segments = cloudDaySegments(forecast, 0);
  expect(segments.map(({ flex }) => Math.round(flex * 100) / 100)).toEqual([0.3, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0.1]);
  expect(segments[3]).toEqual({ flex: 1, sky: 'covered', reference: true });
  expect(cloudDaySegments(forecast, 1)).toEqual([]);
});

it('shows where in the day it is now, by the clock in Japan', () => {
  const at = (time: string) => cloudRestStrip(forecast, 'ready', Date.parse(`${time}+09:00`));
  expect([at('2026-01-15T07:00'), at('2026-01-15T09:20'), at('2026-01-15T23:30')]).toMatchObject([
    { tickAlign: 'start', daylight: true, sky: 'clear' },
    { tickAlign: 'center', daylight: true, sky: 'covered' },
    { tickAlign: 'end', daylight: false, nowFrac: 1, sky: null },
  ]);
  expect([at('2026-01-16T09:00'), cloudRestStrip(null, 'refused', 0)]).toEqual([
    { kind: 'none' },
    { kind: 'sentence', sentence: 'refused' },
  ]);
});
