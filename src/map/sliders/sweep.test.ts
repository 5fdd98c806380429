import { expect, it } from 'vitest';
import { cloudPanelOpening, cloudSweepKeys, cloudSweepPlan, sweepHourAt } from './sweep';

it('opens at the quarter hour of now, or at the next daylight', () => {
  const day = { sunriseH: 6.7, sunsetH: 16 + 5 / 60 };
  const cases = [5 + 10 / 60, 6.75, 10 + 7 / 60, 10 + 8 / 60, 16 + 5 / 60, 19.5];
  expect(cases.map((nowH) => cloudPanelOpening([day, { sunriseH: 6.6, sunsetH: 16 }], nowH))).toEqual([
    { day: 0, hour: 6.7 },
    { day: 0, hour: 6.75 },
    { day: 0, hour: 10 },
    { day: 0, hour: 10.25 },
    { day: 0, hour: 16 },
    { day: 1, hour: 6.6 },
  ]);
  expect([cloudPanelOpening([day], 19.5).hour, cloudPanelOpening([{ sunriseH: 7.1, sunsetH: 16 }], 7.11).hour]).toEqual([day.sunsetH, 7.1]);
});

it('sweeps from sunrise to sunset and back to the hour on show', () => {
  const day = { sunriseH: 7, sunsetH: 17 };
  expect([10, 17, 5].map((restH) => cloudSweepKeys(day, restH))).toEqual([
    [
      { at: 0, h: 7 },
      { at: 10 / 17, h: 17 },
      { at: 1, h: 10 },
    ],
    [
      { at: 0, h: 7 },
      { at: 1, h: 17 },
    ],
    [
      { at: 0, h: 7 },
      { at: 0.5, h: 17 },
      { at: 1, h: 7 },
    ],
  ]);
  const keys = cloudSweepKeys(day, 10)!;
  expect([0, 5 / 17, 10 / 17, 1, 1.7, Number.NaN].map((progress) => sweepHourAt(keys, progress))).toEqual([7, 12, 17, 10, 10, 7]);
});

it('sweeps once, and never for those who want less motion', () => {
  const opening = { introPending: true, sweptThisMount: false, reduceMotion: false, day: { sunriseH: 7, sunsetH: 17 }, restH: 9 };
  const reasons = [
    {},
    { introPending: false, sweptThisMount: true },
    { sweptThisMount: true },
    { reduceMotion: null },
    { reduceMotion: true },
    { day: { sunriseH: 7, sunsetH: 7.4 } },
  ].map((changes) => cloudSweepPlan({ ...opening, ...changes }).reason);
  expect(reasons).toEqual([null, 'seen', 'already', 'motion-unknown', 'reduce-motion', 'no-daylight']);
});
