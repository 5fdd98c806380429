import { expect, test } from 'vitest';
import { driftAt, driftField } from './driftField';
import { driftGridFromElevations } from './driftGrid';
import { AT_MODEL, hoursOf, SNOWFALL, westWind } from './driftHours';
import { buildDriftMask, driftNeutralRgba, windDriftMask } from './driftMask';
import { driftBudget } from './snowBudget';
import { terrainWindResponse } from './windResponse';

const W = 41;
const ridge = terrainWindResponse(
  driftGridFromElevations(
    Float32Array.from({ length: W * W }, (_, i) => 1000 + Math.max(0, 200 - 0.45 * Math.abs((i % W) - 20) * 25)),
    W,
    W,
    25,
    25,
    2,
    [140, 42, 141, 43],
  ),
);
const windy = driftBudget(hoursOf([SNOWFALL, ...Array(5).fill({ ...SNOWFALL, ...westWind(12) })]), { ...AT_MODEL, bandsM: ridge.bandsM });
const MIDDLE = 10 * 21;

test('the drift field keeps the mean at 1, and what a cell can hold', () => {
  const field = driftField(ridge, windy, 5);
  expect(field.reduce((sum, factor) => sum + factor, 0) / field.length).toBeCloseTo(1, 4);
  expect([Math.min(...field) >= 0, Math.max(...field) <= 3.001]).toEqual([true, true]);
  expect(field[MIDDLE + 7]!).toBeLessThan(0.8);
  expect(field[MIDDLE + 13]!).toBeGreaterThan(1.5);
  expect(driftField(ridge, windy, -1, field)).toBe(field);
  expect(new Set(field)).toEqual(new Set([1]));

  const cliff = { ...ridge, holds: ridge.holds.map((_, c) => Number(c !== MIDDLE + 13)) };
  expect(driftField(cliff, windy, 5)[MIDDLE + 13]).toBe(1);
});

test('the drift at a point is read by the Mercator row', () => {
  const field = Float32Array.from(ridge.holds, (_, c) => c);
  expect(driftAt(ridge, field, 140, 43)).toMatchObject({ i: 0, j: 0, factor: 0, holds: true, mean3x3: 11 });
  expect(driftAt(ridge, field, 140.5, 42.5)).toMatchObject({ i: 10, j: 10, factor: 220, mean3x3: 220 });
  expect(driftAt({ ...ridge, bbox: [140, 0, 141, 60] }, field, 140.5, 36.4)).toMatchObject({ j: 10 });
  expect([driftAt(ridge, field, 139.9, 42.5), driftAt({ ...ridge, bbox: null }, field, 140.5, 42.5)]).toEqual([null, null]);
});

test('the mask shows loaded, scoured and bare ground, and fades towards the edge', () => {
  const field = new Float32Array(21 * 21).fill(1);
  const holds = new Uint8Array(21 * 21).fill(1);
  field[MIDDLE + 6] = 2;
  field[MIDDLE + 8] = 0.5;
  field[MIDDLE + 10] = 0;
  field[MIDDLE] = 3;
  holds[0] = 0;
  const { data } = windDriftMask({ ...ridge, holds }, field);
  const pixel = (c: number) => [...data.subarray(4 * c, 4 * c + 4)];
  expect([6, 8, 10, 12, 0].map((i) => pixel(MIDDLE + i))).toEqual([
    [1, 6, 41, 255],
    [194, 27, 3, 255],
    [194, 27, 3, 255],
    [208, 220, 235, 255],
    driftNeutralRgba(),
  ]);
  expect(pixel(0)).toEqual([99, 111, 125, 255]);
});

test('a mask comes in the size asked for, and reuses its memory', () => {
  const scratch = {};
  const own = buildDriftMask(ridge, windy, 5, { width: 21, height: 21 }, scratch);
  expect(own).toMatchObject({ off: false, cells: 441, width: 21 });
  const large = buildDriftMask(ridge, windy, 5, { width: 41, height: 41 }, scratch);
  const at = (picture: typeof own, x: number, y: number) => [...picture.data.subarray(4 * (y * picture.width + x)).subarray(0, 3)];
  expect([at(large, 26, 20), at(large, 40, 40)]).toEqual([at(own, 13, 10), at(own, 20, 20)]);
  expect(at(large, 27, 20)).toEqual(at(own, 13, 10).map((value, k) => Math.floor((value + at(own, 14, 10)[k]!) / 2 + 0.5)));
  const quiet = buildDriftMask(ridge, windy, 0, { width: 41, height: 41 }, scratch);
  expect(quiet).toMatchObject({ off: true, cells: 0 });
  expect(quiet.data).toBe(large.data);
  expect(at(quiet, 26, 20)).toEqual(driftNeutralRgba().slice(0, 3));
});
