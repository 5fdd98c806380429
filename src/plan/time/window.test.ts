import { expect, test } from 'vitest';
import type { CloudHour } from '@/conditions/cloudHour';
import type { CloudDay } from '@/conditions/clouds';
import { type ModelDay, type ModelDays, WX_MODELS } from '@/conditions/models';
import { planOutlook } from '@/plan/weather/outlook';
import { hourOfDay, type PlanHour, planHoursFor, planWindow } from './window';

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

test("the forecast hours of a date carry the thicker of the summit's clouds", () => {
  const cloudHour = (time: string, lowPct: number | null, midPct: number | null) => ({ time, lowPct, midPct, windKmh: 9 }) as CloudHour;
  const found = planHoursFor('2025-01-15', [
    cloudHour('2025-01-14T23:00', 10, 20),
    cloudHour('2025-01-15T00:00', 80, 20),
    cloudHour('2025-01-15T01:00', 80, null),
  ]);
  expect(found.map(({ h, cloudPct, windKmh }) => [h, cloudPct, windKmh])).toEqual([
    [0, 80, 9],
    [1, null, 9],
  ]);
});

test('the outlook keeps the calendar order and names what the models dispute', () => {
  const dates = ['2025-01-17', '2025-01-15', '', '2025-01-16', '2025-01-15'];
  const modelDay = (model: ModelDay['model'], k: number): ModelDay => ({
    model,
    date: '2025-01-16',
    fetchedAt: '2025-01-15T00:00:00Z',
    newSnowCm: 9 * k,
    tMaxC: k,
    windMaxKmh: 16 * k,
  });
  const models = Object.fromEntries(WX_MODELS.map(({ label }, k) => [label, [modelDay(label, k)]])) as ModelDays;
  const sunDays: CloudDay[] = [{ ...DAY, date: '2025-01-17', coarse: true }];
  const outlook = planOutlook('2025-01-15', dates, models, sunDays, lasting(6))!;
  expect(outlook).toMatchObject({ divergentDays: 1, coarseFromDay: 2 });
  expect(outlook.days.map(({ date, daysAway, divergent }) => [date, daysAway, divergent.join()])).toEqual([
    ['2025-01-15', 0, ''],
    ['2025-01-16', 1, 'snow,wind'],
    ['2025-01-17', 2, ''],
  ]);
  expect(outlook.days[2]).toMatchObject({ daylightH: 9.3, marginH: 3.3, newSnow: null, coarse: true });
  expect(outlook.days[0]).toMatchObject({ daylightH: null, marginH: null, coarse: false });
  expect(planOutlook('', dates, null, [], null)?.days[1]?.daysAway).toBe(1);
  expect(planOutlook('2025-01-15', ['2025-01-15', '2025-01-15'], models, sunDays, null)).toBeNull();
});
