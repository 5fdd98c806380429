import { expect, test, vi } from 'vitest';
import { askDirectly } from '../../sandbox/askDirectly';
import { situation } from '../../sandbox/situation';
import { ensembleForDate, fetchWxModelDays, type ModelDays, modelAgreement } from './weatherModels';
import { startOnWinterMorning } from './winterMorning';

vi.mock('@/platform/http', () => ({ request: askDirectly }));

startOnWinterMorning();

const judge = (values: (number | null)[], threshold: number) =>
  modelAgreement(
    values.map((value) => ({ model: 'JMA', value })),
    threshold,
  );

test('models agree within the threshold, and one alone agrees with nobody', () => {
  expect(judge([2, 10, null], 8)).toMatchObject({ agreement: 'concur', n: 2, mean: 6, min: 2, max: 10, spread: 8 });
  expect(judge([2, 10.1], 8)).toMatchObject({ agreement: 'diverge', spread: 8.1 });
  expect(judge([-2.5, -2], 4)).toMatchObject({ mean: -2.2 });
  expect(judge([null, 0.16], 8)).toMatchObject({ agreement: 'single', n: 1, mean: 0.2, min: 0.16, spread: null });
  expect(judge([null], 8)).toMatchObject({ agreement: 'nodata', n: 0, mean: null, spread: null });
});

test('the models agree in settled weather and part in disputed weather', async () => {
  for (const [weather, agreement] of [
    ['fair', 'concur'],
    ['apart', 'diverge'],
  ] as const) {
    situation.weather = weather;
    const days = await fetchWxModelDays(140.8066, 42.8168);
    const ensemble = ensembleForDate(days, days.JMA[1]!.date)!;
    expect([ensemble.newSnow, ensemble.tMax, ensemble.windMax].map((figure) => figure.agreement)).toEqual(Array(3).fill(agreement));
    expect(ensemble.newSnow.values.map(({ model }) => model)).toEqual(['JMA', 'ECMWF', 'GFS', 'ICON']);
  }
});

test('an ensemble is as old as its oldest model that has figures', () => {
  const day = { date: '2025-01-15', tMaxC: null, newSnowCm: null, windMaxKmh: null };
  const models: ModelDays = {
    JMA: [{ ...day, model: 'JMA', fetchedAt: '2025-01-14T00:00:00.000Z' }],
    ECMWF: [{ ...day, model: 'ECMWF', fetchedAt: '2025-01-15T02:00:00.000Z', tMaxC: -4 }],
    GFS: [{ ...day, model: 'GFS', fetchedAt: '2025-01-15T01:00:00.000Z', windMaxKmh: 0 }],
    ICON: [],
  };
  const ensemble = ensembleForDate(models, '2025-01-15')!;
  expect(ensemble.fetchedAts).toEqual(['2025-01-15T02:00:00.000Z', '2025-01-15T01:00:00.000Z']);
  expect(ensemble.fetchedAt).toBe('2025-01-15T01:00:00.000Z');
  expect(ensemble.tMax.values).toHaveLength(4);
  expect(ensembleForDate(models, '2025-01-16')).toBeNull();
});
