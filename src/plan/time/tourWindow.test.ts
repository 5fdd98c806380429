import { expect, test } from 'vitest';
import type { PlanHour } from '@/plan/weather/planHours';
import { hourOfDay, planWindow } from './tourWindow';

const DAY = { sunriseH: 7, sunsetH: 16.28 };
const lasting = (totalH: number) => ({ ascentH: 0, descentH: 0, totalH });
const hour = (h: number, figures: Partial<PlanHour> = {}): PlanHour => ({
  h,
  cloudPct: null,
  summitInCloud: false,
  windKmh: null,
  windFromDeg: null,
  tempC: null,
  snowCm: null,
  ...figures,
});
const hours = Array.from({ length: 24 }, (_, h) => hour(h, { summitInCloud: h >= 12, windKmh: h + 0.5, snowCm: h < 9 ? 0.14 : null }));

test('a tour takes the forecast from the hour of its departure to its return', () => {
  const window = planWindow(7.5, lasting(6), DAY, hours)!;
  expect(window.hours.map(({ h }) => h)).toEqual([7, 8, 9, 10, 11, 12, 13]);
  expect(window).toMatchObject({ endH: 13.5, nextDay: false, vsSunsetH: -2.8, inCloudH: 2, snowCm: 0.3, maxWindKmh: 14 });

  const night = planWindow(20, lasting(5), null, hours)!;
  expect(night).toMatchObject({ endH: 25, nextDay: true, vsSunsetH: null });
  expect(night.hours.map(({ h }) => h)).toEqual([20, 21, 22, 23]);
  expect([night.endH, window.endH, 24].map(hourOfDay)).toEqual([1, 13.5, 0]);
});

test('what a window does not know it does not count', () => {
  expect(planWindow(7, lasting(2), DAY, [hour(7), hour(8, { summitInCloud: null })])).toMatchObject({ inCloudH: null, maxWindKmh: null });
  expect(planWindow(7, lasting(2), DAY, [])).toMatchObject({ inCloudH: 0, snowCm: null, maxWindKmh: null });
  expect(planWindow(10.3, lasting(6), DAY, [])?.vsSunsetH).toBe(0);
  expect(planWindow(null, lasting(6), DAY, hours)).toBeNull();
  expect(planWindow(Number.NaN, lasting(6), DAY, hours)).toBeNull();
  expect(planWindow(7, null, DAY, hours)).toBeNull();
});
