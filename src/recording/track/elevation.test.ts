import { describe, expect, it } from 'vitest';
import { type EleAcc, newEleAcc, smoothSeries, stepEle } from './elevation';

const feed = (elevations: readonly number[], stepS = 3, acc: EleAcc = newEleAcc()): EleAcc => {
  for (const ele of elevations) stepEle(acc, ele, stepS);
  return acc;
};

describe('the elevation filter', () => {
  it('rejects an elevation that nobody can reach in the time of its step', () => {
    expect(feed([500, 540]).raw).toBe(500);
    expect(feed([500, 530]).raw).toBe(530);
    expect(feed([500, 800, 500, 501])).toMatchObject({ raw: 501, rejectedS: 0, ascentM: 0 });
  });

  it('accepts a new level after 25 seconds, without counting the jump', () => {
    const acc = feed([500, ...Array(8).fill(900)]);
    expect(acc.raw).toBe(500);
    stepEle(acc, 900, 3);
    expect(acc).toMatchObject({ raw: 900, smooth: 900, ref: 900, ascentM: 0 });
  });

  it('counts a change only beyond five metres, and then the whole of it', () => {
    // A step this long leaves nothing of the old level.
    expect(feed([500, 505], 10_000).ascentM).toBe(0);
    expect(feed([500, 505, 506, 500], 10_000)).toMatchObject({ ascentM: 6, descentM: 6, ref: 500 });
  });

  it('ignores missing elevations', () => {
    const acc = feed([500]);
    for (const ele of [undefined, null, Number.NaN]) stepEle(acc, ele, 3);
    expect(acc).toEqual(feed([500]));
  });
});

it('starts the smoothed series at the first known elevation', () => {
  const fixes = [undefined, 800, undefined, 810].map((ele, i) => ({ lat: 43, lon: 142, t: i * 25_000, ele }));
  expect(smoothSeries(fixes)).toEqual([800, 800, 800, 800 + 10 * (1 - Math.exp(-1))]);
});
