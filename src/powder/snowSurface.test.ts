import { expect, test } from 'vitest';
import { classify, qDry } from './snowSurface';

/** Ten days from 8 January, the eighth of them today. */
const TIMES = Array.from(
  { length: 240 },
  (_, h) => `2025-01-${String(8 + Math.floor(h / 24)).padStart(2, '0')}T${String(h % 24).padStart(2, '0')}:00`,
);
const NOW = TIMES.indexOf('2025-01-15T10:00');

type Series = Record<string, number | Record<number, number>>;

/** Series of one figure for all hours, or of figures by their distance from now in hours. */
function judge(series: Series, { tempC = -10, depthM = 1.5, time = '2025-01-15T10:45', exposure = 'mid' as const, force = false } = {}) {
  const month = time.slice(0, 8);
  const hourly: Record<string, unknown[]> = { time: TIMES.map((text) => text.replace('2025-01-', month)) };
  for (const [name, figures] of Object.entries({ temperature_2m: tempC, ...series })) {
    hourly[name] = TIMES.map((_, h) => (typeof figures === 'number' ? figures : (figures[h - NOW] ?? 0)));
  }
  const result = classify(hourly, { time, temperature_2m: tempC, snow_depth: depthM }, exposure, force);
  if (result.status !== 'ok') throw new Error(result.status);
  return result;
}

/** So many centimetres of snow that lie twice as deep as the model counts them, an hour each. */
const snowed = (cm: number, hours: readonly number[]) => Object.fromEntries(hours.map((h) => [h, (0.7 * cm) / 2 / hours.length]));
const LAST_DAY = Array.from({ length: 10 }, (_, k) => -2 - k);

test('scores fresh, cold and calm snow', () => {
  const fresh = judge({ snowfall: snowed(20, LAST_DAY) });
  expect(fresh).toMatchObject({ powderScore: 54, powderTag: 'normal', qualityKey: 'packed', confidence: 'high' });
  expect(fresh.metrics).toMatchObject({ newSnowTrue24: 20, newSnow24: 7, fuwaSara: 50, hoursSince: 2, tSnowC: -10, windSnowKmh: 0 });
  expect(qDry(50)).toBe(1);

  const scoreIn = (series: Series, options = {}) => judge({ snowfall: snowed(20, LAST_DAY), ...series }, options).powderScore;
  expect(scoreIn({ wind_speed_10m: 40 })).toBe(38);
  expect(scoreIn({ wind_speed_10m: 40.1 })).toBe(24);
  expect(scoreIn({ rain: { [-47]: 0.6 } })).toBe(22);
  expect(scoreIn({}, { depthM: 0.29 })).toBe(38);
  expect(scoreIn({ snowfall: snowed(20, [-30]) })).toBe(7);
  expect(judge({ snowfall: snowed(20, LAST_DAY), wind_speed_10m: 40 }).powderTag).toBe('windpack');
  expect(judge({ snowfall: { [-1]: 5 } }, { tempC: -1 }).powderTag).toBe('heavy');
});

test('without snow in three days there is nothing to score', () => {
  const old = judge({ snowfall: { [-72]: 5 }, wind_speed_10m: 50 });
  expect(old).toMatchObject({ powderScore: 0, powderTag: 'normal', qualityKey: 'settled' });
  expect(old.metrics).toMatchObject({
    fuwaSara: 0,
    hoursSince: 72,
    windSnowKmh: 0,
    tSnowC: -10,
    newSnowTrue24: 0,
    windDirDeg: -1,
    freezingM: -1,
  });
});

test('names the surface by the first rule that holds', () => {
  const cases: [string, string, Series, Parameters<typeof judge>[1]][] = [
    ['hardly any snow', 'thin', { snowfall: 1 }, { depthM: 0.04 }],
    ['rain, then frost', 'crust', { rain: { 0: 0.6 } }, { tempC: 0.4 }],
    ['rain that does not freeze', 'settled', { rain: { 0: 0.6 } }, { tempC: 0.5 }],
    ['thawed and frozen again', 'crust', { temperature_2m: { [-71]: 1.1 } }, { tempC: 0.5 }],
    ['a warm day', 'slush', {}, { tempC: 2.1 }],
    ['spring', 'corn', { temperature_2m: 0.5 }, { tempC: 0.6, time: '2025-03-15T10:45' }],
    ['storm', 'wind', { snowfall: { [-60]: 2.2 }, wind_gusts_10m: { [-3]: 36 } }, {}],
    ['a cold night of snow', 'powder', { snowfall: { [-3]: 10 }, wind_gusts_10m: 29 }, { tempC: -4 }],
    ['some snow', 'packed', { snowfall: { [-60]: 3 } }, {}],
  ];
  for (const [name, key, series, options] of cases) expect(judge(series, options).qualityKey, name).toBe(key);
  expect(judge({}, { depthM: 0.04 }).confidence).toBe('medium');
});

test('tells how firm snow skis', () => {
  const carve = (series: Series, options = {}) => {
    const { carveScore, carveTag } = judge(series, options);
    return [carveScore, carveTag];
  };
  expect(carve({})).toEqual([100, 'hero']);
  expect(carve({ snowfall: snowed(13, [-5]) })).toEqual([52, 'soft']);
  expect(carve({ rain: { [-40]: 1 } })).toEqual([55, 'icy']);
  expect(carve({}, { tempC: 1.6 })).toEqual([42, 'slush']);
  expect(carve({}, { tempC: -16, depthM: 0.19 })).toEqual([56, 'good']);
});

test('looks ahead: today from now on, two more days, and the coming wind', () => {
  const { forecast, metrics } = judge({
    snowfall: { [-1]: 5, 0: 0.7, 14: 7, 20: 7 },
    wind_speed_10m: { 16: 41 },
    wind_gusts_10m: { 24: 46, 25: 90 },
  });
  expect(forecast).toEqual([
    { date: '2025-01-15', newSnowCm: 2, score: 10 },
    { date: '2025-01-16', newSnowCm: 40, score: 50 },
    { date: '2025-01-17', newSnowCm: 0, score: 0 },
  ]);
  expect(metrics.gustKmh).toBe(46);
  const bandAt = (exposure: 'high' | 'mid' | 'low') => judge({ wind_gusts_10m: 46 }, { exposure: exposure as 'mid' }).windBand;
  expect([bandAt('high'), bandAt('mid'), bandAt('low')]).toEqual(['high', 'mid', 'low']);
});

test('the past night begins at four in the afternoon', () => {
  const overnight = (time: string) => judge({ snowfall: 0.7 }, { time }).metrics.overnightCm;
  expect([overnight('2025-01-15T08:00'), overnight('2025-01-15T15:59'), overnight('2025-01-15T16:30')]).toEqual([11.9, 16.8, 0.7]);
});

test('has a season, and needs hours', () => {
  expect(classify({ time: [] }, undefined, 'mid')).toEqual({ status: 'error' });
  const status = (time: string, force = false) => classify({ time: [time] }, undefined, 'mid', force).status;
  expect([status('2025-05-01T00:00'), status('2025-10-31T23:00'), status('2025-11-01T00:00'), status('2025-07-01T00:00', true)]).toEqual([
    'offseason',
    'offseason',
    'ok',
    'ok',
  ]);
});
