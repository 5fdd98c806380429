import { expect, test } from 'vitest';
import type { CloudDay } from '@/conditions/clouds';
import { type ModelDay, type ModelDays, WX_MODELS } from '@/conditions/weatherModels';
import { planOutlook } from './outlook';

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
  const sunDays: CloudDay[] = [{ sunriseH: 7, sunsetH: 16.28, date: '2025-01-17', coarse: true }];
  const outlook = planOutlook('2025-01-15', dates, models, sunDays, { ascentH: 4, descentH: 2, totalH: 6 })!;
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
