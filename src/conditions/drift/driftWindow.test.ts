import { expect, test } from 'vitest';
import type { CloudForecast } from '../clouds';
import { AT_MODEL, hoursOf, SNOWFALL, westWind } from './driftHours';
import { driftSummary } from './driftSummary';
import type { DriftWeather } from './driftWeather';
import { driftDefaultSrc, driftPushGapMs, driftWindFrame, driftWindow, noteDriftBakeMs } from './driftWindow';
import { driftBudget } from './snowBudget';

const weather = (count: number, nowIdx: number) => ({ hours: hoursOf(Array(count).fill({})), nowIdx }) as DriftWeather;

test('the window reaches from three days back to two ahead, as far as the weather does', () => {
  const spanOf = (count: number, nowIdx: number) => {
    const window = driftWindow(weather(count, nowIdx))!;
    return [window.hours[0]!.time.slice(8, 13), window.hours.length, window.nowIdx];
  };
  expect(spanOf(240, 100)).toEqual(['11T05', 120, 71]);
  expect(spanOf(120, 110)).toEqual(['11T15', 81, 71]);
  expect(spanOf(120, 10)).toEqual(['10T00', 59, 10]);
  expect([driftWindow(null), driftWindow(weather(0, 0))]).toEqual([null, null]);
});

test('the wind at a drift hour comes from the cloud forecast, else from the drift weather', () => {
  const hours = hoursOf([westWind(10), { ...westWind(10), levels: [{ hPa: 850, heightM: 1500, kmh: 60, fromDeg: 280 }] }]);
  const window = { hours, nowIdx: 0 };
  const budget = driftBudget(hours, { ...AT_MODEL, ridgeM: 1500 });
  expect(driftWindFrame(window, budget, 7, null)).toMatchObject({
    windKmh: 36,
    windFromDeg: 270,
    ridgeWindKmh: expect.closeTo(60, 3),
    ridgeWindFromDeg: expect.closeTo(280, 3),
    ridgeHeightM: 1500,
    sectors: [],
    shroud: null,
  });
  expect(driftWindFrame(window, budget, 0.4, null)).toMatchObject({ ridgeWindKmh: null, ridgeWindFromDeg: null, ridgeHeightM: null });
  const forecast = { hours: [{ time: hours[1]!.time, windKmh: 5, sectors: [] as unknown }] } as CloudForecast;
  expect([driftWindFrame(window, null, 1, forecast)?.windKmh, driftWindFrame(window, null, 0, forecast)?.windKmh]).toEqual([5, 36]);
  expect(driftWindFrame(null, null, 0, null)).toBeNull();
});

test('the layer opens with the wind when it has moved snow', () => {
  const sourceIn = (ms: number) => driftDefaultSrc(driftSummary(driftBudget(hoursOf([{ ...SNOWFALL, ...westWind(ms) }]), AT_MODEL), 0));
  expect([sourceIn(12), sourceIn(2), driftDefaultSrc(null)]).toEqual(['wind', 'sun', 'sun']);
});

test('the slider waits for the 3D view', () => {
  const gapAfter = (ms: number) => {
    noteDriftBakeMs(ms);
    return driftPushGapMs();
  };
  expect([driftPushGapMs(), gapAfter(400), gapAfter(Number.NaN), gapAfter(2000), gapAfter(0)]).toEqual([120, 800, 800, 1500, 120]);
});
