import { expect, test } from 'vitest';
import { AREAS } from '@/core/areas/areas';
import { heightGrid, heightM } from './height';

test('each peak of the catalogue has its true height and overlooks its surroundings', () => {
  for (const { id, summitM, center } of AREAS) {
    const [lon, lat] = center;
    expect(heightM(lat, lon), id).toBeCloseTo(summitM, 1);
    const around = heightGrid([lon - 0.01, lat - 0.0075, lon + 0.01, lat + 0.0075], 161, 161);
    expect(Math.max(...around), id).toBeLessThanOrEqual(summitM + 0.05);
  }
});

test('a grid holds the heights of its places, from the north-west corner', () => {
  const grid = heightGrid([140.8, 42.8, 140.801, 42.8006], 3, 4);
  expect(grid[0]).toBeCloseTo(heightM(42.8006, 140.8), 2);
  expect(grid[2]).toBeCloseTo(heightM(42.8006, 140.801), 2);
  expect(grid[10]).toBeCloseTo(heightM(42.8, 140.8005), 2);
});

test('the sea lies at 0, the land above it', () => {
  expect(heightM(44.5, 141)).toBe(0);
  expect(heightM(43.07, 141.35)).toBeGreaterThan(0);
  expect(heightM(35, 135)).toBe(0);
});

test('lakes lie flat below their banks', () => {
  const [lat, lon] = [42.605, 140.85];
  const surface = heightGrid([lon - 0.02, lat - 0.02, lon + 0.02, lat + 0.02], 9, 9);
  expect(new Set(surface)).toEqual(new Set([84]));
  expect(heightM(lat + 0.08, lon)).toBeGreaterThan(84);
});
