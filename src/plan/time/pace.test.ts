import { expect, test } from 'vitest';
import type { PaceSample } from '@/recording/track/paceSamples';
import { munterTime, readPace } from './pace';

/** A tour with an hour of climbing at this rate. */
const tour = (rate: number, endedAt = 0): PaceSample => ({
  id: '',
  endedAt,
  ascentM: 200,
  climbDistM: (rate - 2) * 1000,
  climbS: 3600,
});

test('the time of a tour by distance, ascent and rate', () => {
  expect(munterTime(5000, 1000)).toEqual({ ascentH: 3.8, descentH: 1.5, totalH: 6 });
  expect(munterTime(0, 500, 5)).toEqual({ ascentH: 1, descentH: 0.5, totalH: 1.7 });
  for (const [verticalM, rate] of [
    [0, 4],
    [null, 4],
    [1000, 0],
    [1000, Number.NaN],
  ] as const)
    expect(munterTime(5000, verticalM, rate)).toBeNull();
});

test('the own pace is the median of the tours that count', () => {
  const tours = [tour(5, 40), tour(2, 10), tour(4, 30), tour(3, 20)];
  expect(readPace(tours)).toEqual({
    pace: { rateUp: 3, n: 4, slowest: 2, fromMs: 10, toMs: 40 },
    qualified: 4,
    tooSmall: 0,
    implausible: 0,
    needed: 3,
  });
  expect(readPace(tours.slice(1)).pace?.rateUp).toBe(3);
  expect(readPace(tours.slice(2))).toMatchObject({ pace: null, qualified: 2, needed: 3 });
});

test('a tour counts from 200 m and half an hour of climbing on, at a rate that a person can walk', () => {
  const edge = { ...tour(4, 1), ascentM: 200, climbDistM: 0, climbS: 1800 };
  const small = [
    { ...edge, ascentM: 199 },
    { ...edge, climbS: 1799 },
    { ...edge, climbS: 0 },
  ];
  const wild = [tour(12.1, 9), { ...edge, climbS: 4 * 3600 + 1 }];
  expect(readPace([edge, tour(12, 2), { ...edge, climbS: 4 * 3600 }, ...small, ...wild])).toMatchObject({
    pace: { n: 3, slowest: 0.5, fromMs: 1, toMs: 2 },
    tooSmall: 3,
    implausible: 2,
  });
});
