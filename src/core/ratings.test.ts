import { expect, it } from 'vitest';
import { cautionFor, routeRisk, segBand, slopeBand } from './ratings';

it.each([
  [26.9, 'low'],
  [27, 'mod'],
  [30, 'steep'],
  [35, 'danger'],
  [45, 'xtreme'],
  [60, 'xtreme'],
  [Number.NaN, 'xtreme'],
])('puts %d° into the band %s', (slope, band) => expect(slopeBand(slope).band).toBe(band));

it.each([
  // slope, aspect, danger, wind from, class
  [35, null, 3, null, 'red'],
  [28, null, 3, null, 'orange'],
  [27.9, null, 3, null, 'green'],
  [45, null, 1, null, 'orange'],
  [30, null, 1, null, 'orange'],
  [29.9, null, 1, null, 'green'],
  [45.9, null, 0, null, 'orange'],
  [35, null, 2.5, null, 'red'],
  [35, null, Number.NaN, null, 'red'],
  // Wind from the north loads southern slopes and sweeps northern ones.
  [20, 180, 5, 0, 'red'],
  [13, 180, 5, 0, 'orange'],
  [22, 0, 5, 0, 'orange'],
  [21.9, 0, 5, 0, 'green'],
  // The lee of a wind from 350° is 170°.
  [30, 125, 3, 350, 'red'],
  [30, 214, 3, 350, 'red'],
  [34.9, 80, 3, 350, 'orange'],
  [35, 80, 3, 350, 'red'],
] as const)('classes %d° facing %s at danger %s with wind from %s as %5$s', (slope, aspect, danger, wind, risk) =>
  expect(segBand(slope, aspect, danger, wind)).toBe(risk),
);

it('sums up a route and looks up the caution', () => {
  expect(routeRisk([], 3, null)).toEqual({ overall: 'green', perSeg: [], counts: { green: 0, orange: 0, red: 0 } });
  expect(
    routeRisk(
      [
        [36, 0, 900],
        [10, 0, 800],
      ],
      3,
      null,
    ),
  ).toEqual({ overall: 'red', perSeg: ['red', 'green'], counts: { green: 1, orange: 0, red: 1 } });
  expect([cautionFor(3, 0), cautionFor(7, 1), cautionFor(2, 1), cautionFor(0, 3)]).toEqual(['avoid', 'avoid', 'normal', 'normal']);
});
