import { expect, test } from 'vitest';
import type { DailyWeather } from '@/conditions/weather';
import { buildHistory } from './history';

const day = (date: string, figures: Partial<DailyWeather> = {}): DailyWeather => ({
  date,
  fetchedAt: '2025-01-15T00:00:00.000Z',
  tMaxC: null,
  tMinC: null,
  newSnowCm: null,
  precipMm: null,
  windMaxKmh: null,
  gustMaxKmh: null,
  windFromDeg: null,
  ...figures,
});

test('the ten days before the plan count, those still ahead as forecast', () => {
  const window = Array.from({ length: 17 }, (_, i) => day(`2025-01-${String(5 + i).padStart(2, '0')}`, { newSnowCm: 0 })).reverse();
  const history = buildHistory(window, '2025-01-18', '2025-01-15')!;
  expect(history.days.map(({ date }) => date.slice(8)).join()).toBe('08,09,10,11,12,13,14,15,16,17');
  expect(history).toMatchObject({ observedN: 7, forecastN: 3, missingN: 0, totalSnowCm: 0, daysSinceSnow: null });
  expect(buildHistory(window, '2025-01-15', '2025-01-15')).toMatchObject({ observedN: 10, forecastN: 0 });
  expect(buildHistory(window, '2025-01-05', '2025-01-15')).toBeNull();
  expect(buildHistory([], '2025-01-15', '2025-01-15')).toBeNull();
});

test('days of snow, wind, thaw and rain are named from their thresholds on', () => {
  const below = { newSnowCm: 4.9, windMaxKmh: 39.9, tMaxC: -0.1, precipMm: 9, tMinC: 0 };
  const at = { newSnowCm: 5, windMaxKmh: 40.4, windFromDeg: 300, tMaxC: 0, precipMm: 2, tMinC: 0.1 };
  const history = buildHistory(
    [day('2025-01-11', below), day('2025-01-12', at), day('2025-01-13', { tMinC: -9 }), day('2025-01-14')],
    '2025-01-15',
    '2025-01-12',
  );
  expect(history).toMatchObject({
    totalSnowCm: 9.9,
    missingN: 2,
    snowDays: ['2025-01-12'],
    windDays: [{ date: '2025-01-12', kmh: 40, fromDeg: 300 }],
    thawDays: ['2025-01-12'],
    wetDays: ['2025-01-12'],
    daysSinceSnow: 3,
    lastSnowIsForecast: true,
  });
  expect(buildHistory([day('2025-01-14', { tMaxC: 1 })], '2025-01-15', '2025-01-15')).toMatchObject({ totalSnowCm: null });
});
