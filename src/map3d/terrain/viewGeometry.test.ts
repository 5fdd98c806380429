import { expect, test } from 'vitest';
import { smallTerrain } from './smallTerrain.node';
import { drapeTexel, minOrbitDist, orbitDistForSpanM, orbitSpanM, symbolRadius } from './viewGeometry';

const { meta } = smallTerrain(
  [
    [0, 1],
    [1, 2],
  ],
  { metric: [8000, 6000], grid: [400, 300] },
);

test('the zoom ends where the data ends', () => {
  expect(minOrbitDist(meta)).toBeCloseTo(0.186, 3);
  expect(minOrbitDist(meta, drapeTexel(meta, 2048, 1536))).toBeCloseTo(0.116, 3);
  expect(minOrbitDist(meta, 0)).toBe(minOrbitDist(meta));
  expect(minOrbitDist({ ...meta, metric: [800, 800], grid: [40, 40] })).toBe(0.35);
  expect(drapeTexel(meta, 0, 10)).toBeNull();
});

test('a span on the flat map and a distance in 3D turn into each other', () => {
  expect(orbitSpanM(meta, 1)).toBeCloseTo(8580, -1);
  expect(orbitDistForSpanM(meta, orbitSpanM(meta, 0.4))).toBeCloseTo(0.4);
  expect(orbitDistForSpanM(meta, 0)).toBe(1);
});

test('a symbol is never larger than its share of the picture', () => {
  expect(symbolRadius(11, 100_000)).toBe(11);
  expect(symbolRadius(11, 100)).toBeCloseTo(1.166, 2);
});
