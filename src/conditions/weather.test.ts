import { beforeEach, expect, test, vi } from 'vitest';
import type { HttpReply } from '@/platform/http';
import { httpReply } from '../../sandbox/askDirectly';
import { html, json, type Reply } from '../../sandbox/reply';
import { fuwaSaraOf, kucheraSLR } from './snowDensity';
import { atmoNowIdx, fetchWx, fetchWxAtmo, fetchWxDays, fetchWxLevels, fetchWxWindow } from './weather';
import { compass8, loadedAspectDeg } from './wind';

const request = vi.hoisted(() => vi.fn<(url: string) => Promise<HttpReply>>());
vi.mock('@/platform/http', () => ({ request }));

const answer = (reply: Reply) => request.mockResolvedValue(httpReply(reply));
beforeEach(() => request.mockReset());

/** Hours of two past and two coming days around 15 January. */
const HOURS = [13, 14, 15, 16].flatMap((day) => Array.from({ length: 24 }, (_, h) => `2025-01-${day}T${String(h).padStart(2, '0')}:00`));
const NOW = '2025-01-15T10:15';
const NOW_HOUR = HOURS.indexOf('2025-01-15T10:00');

const snowy = (snowfall: (number | null)[]) => ({
  current: { time: NOW },
  hourly: { time: HOURS, snowfall, temperature_2m: HOURS.map(() => -10), relative_humidity_2m: HOURS.map(() => 60) },
});

test('snow of the past and of the coming day are told apart at the present hour', async () => {
  const fall = (at: Record<number, number>) => HOURS.map((_, i) => at[i] ?? 0);
  const cases: [string, (number | null)[], (number | null)[]][] = [
    ['the present hour has fallen', fall({ [NOW_HOUR]: 1.04 }), [0, 1, 50]],
    ['the next hour is to come', fall({ [NOW_HOUR + 1]: 2 }), [2, 0, null]],
    ['the day ends after 24 hours', fall({ [NOW_HOUR - 24]: 3, [NOW_HOUR - 23]: 1, [NOW_HOUR + 24]: 4, [NOW_HOUR + 25]: 5 }), [4, 1, 50]],
    ['0.2 cm is too little to judge', fall({ [NOW_HOUR]: 0.2 }), [0, 0.2, null]],
    ['no figure is not no snow', HOURS.map(() => null), [null, null, null]],
    ['the forecast may end early', fall({ [NOW_HOUR + 2]: 1 }).slice(0, NOW_HOUR + 3), [1, 0, null]],
    ['the series may be empty', [], [null, null, null]],
  ];
  for (const [name, snowfall, expected] of cases) {
    answer(json(snowy(snowfall)));
    const { newSnow24Cm, fallen24Cm, drynessIdx } = await fetchWx(142.85, 43.66);
    expect([newSnow24Cm, fallen24Cm, drynessIdx], name).toEqual(expected);
  }
});

test('a figure that the service does not give is none, and zero stays zero', async () => {
  answer(json({ current: { time: NOW, temperature_2m: 0, snow_depth: 0.5, wind_speed_10m: '12', wind_gusts_10m: null } }));
  expect(await fetchWx(142.85, 43.66)).toMatchObject({ tempC: 0, snowDepthCm: 50, windKmh: null, gustKmh: null, newSnow24Cm: null });
  answer(json({ daily: { time: ['2025-01-10', null], snowfall_sum: [1, 2] } }));
  expect(await fetchWxWindow(142.85, 43.66)).toMatchObject({ all: [] });
  answer(json({}));
  expect(await fetchWx(142.85, 43.66)).toMatchObject({ tempC: null, snowDepthCm: null, fallen24Cm: null });
  expect(await fetchWxWindow(142.85, 43.66)).toMatchObject({ all: [], days: [], today: '' });
  expect(await fetchWxLevels(142.85, 43.66)).toEqual([]);
});

test('the daily window begins with the past days, the plain forecast with today', async () => {
  const time = Array.from({ length: 17 }, (_, i) => `2025-01-${10 + i}`);
  answer(json({ daily: { time, temperature_2m_max: time.map((_, i) => -i), snowfall_sum: [null, 5] } }));
  const { all, days, today } = await fetchWxWindow(142.85, 43.66);
  expect([all.length, days.length, today]).toEqual([17, 7, '2025-01-20']);
  expect(all[1]).toMatchObject({ date: '2025-01-11', tMaxC: -1, newSnowCm: 5, windMaxKmh: null });
  answer(json({ daily: { time: time.slice(0, -1) } }));
  expect(await fetchWxWindow(142.85, 43.66)).toMatchObject({ today: '2025-01-20', days: { length: 6 } });
  expect(request.mock.lastCall![0]).toMatch(/latitude=43.66&longitude=142.85&daily=.*&forecast_days=7&past_days=10&timezone=Asia%2FTokyo$/);
  await fetchWxDays(142.85, 43.66);
  expect(request.mock.lastCall![0]).not.toContain('past_days');
});

test('the air by height is that of the present hour, of the last one late in the evening', async () => {
  const hourly = {
    time: HOURS.slice(0, 24),
    geopotential_height_925hPa: HOURS.map((_, i) => 700 + i),
    geopotential_height_700hPa: HOURS.map((_, i) => 3000 + i),
    temperature_850hPa: HOURS.map(() => -12),
  };
  for (const [now, hour] of [
    ['2025-01-13T06:15', 7],
    ['2025-01-13T23:45', 23],
  ] as const) {
    answer(json({ current: { time: now }, hourly }));
    expect((await fetchWxLevels(142.85, 43.66)).map(({ altM }) => altM)).toEqual([3000 + hour, 700 + hour]);
  }
});

test('a refusal or a page in place of figures fails, except for the sky, which is then unknown', async () => {
  answer(json({ error: true }, 503));
  for (const fetch of [fetchWx, fetchWxWindow, fetchWxLevels]) await expect(fetch(142.85, 43.66)).rejects.toThrow('Open-Meteo 503');
  expect(await fetchWxAtmo(142.85, 43.66)).toBeNull();
  answer(html('<p>Back soon</p>'));
  await expect(fetchWx(142.85, 43.66)).rejects.toThrow();
  expect(await fetchWxAtmo(142.85, 43.66)).toBeNull();
  answer(json({ current: { time: NOW }, hourly: { time: HOURS, cloud_cover: [80], visibility: [900] } }));
  const atmo = (await fetchWxAtmo(142.85, 43.66))!;
  expect([atmo.cloud[0], atmo.cloud[1], atmo.visM[0], atmo.visM[1]]).toEqual([80, 0, 900, null]);
  expect(atmoNowIdx(atmo)).toBe(NOW_HOUR + 1);
});

test('winds have eight names, and load the slopes that turn away from them', () => {
  const names = [0, 22.4, 22.5, 90, 337.4, 337.5, 360, -45, null].map(compass8);
  expect(names).toEqual(['N', 'N', 'NE', 'E', 'NW', 'N', 'N', 'NW', null]);
  expect([0, 270, 360, null].map(loadedAspectDeg)).toEqual([180, 90, 180, null]);
});

test('cold snow is light, warm and damp snow dense', () => {
  const ratios = [-2, -10, -30, 0, 10].map((tempC) => kucheraSLR(tempC, null));
  expect(ratios).toEqual([1.2, 2, 2.5, 0.8, 0.3]);
  expect(kucheraSLR(-10, 85)).toBe(2);
  expect(kucheraSLR(-10, 86)).toBe(1.9);
  expect([1.2, 2.5].map(fuwaSaraOf)).toEqual([30, 63]);
});
