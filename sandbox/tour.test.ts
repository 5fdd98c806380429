// @vitest-environment node
import { expect, test } from 'vitest';
import { haversineM } from '@/core/geo';
import { centerOf, tourAt } from './tour';

test('a tour climbs to the summit and skis back to the car at the pace of a person', () => {
  const fixes = tourAt(centerOf('yotei')!)!;
  const [first, last] = [fixes[0]!, fixes.at(-1)!];
  expect(haversineM(first.latitude, first.longitude, last.latitude, last.longitude)).toBeLessThan(5);
  expect(Math.max(...fixes.map(({ altitude }) => altitude))).toBeGreaterThan(1880);
  fixes.slice(1).forEach((fix, i) => {
    const before = fixes[i]!;
    expect(fix.afterS - before.afterS).toBe(10);
    expect(haversineM(before.latitude, before.longitude, fix.latitude, fix.longitude)).toBeLessThan(80);
  });
});

test('a peak that the user added is found by its id, the open sea has no tour', () => {
  expect(centerOf('global-43.5000_142.8000')).toEqual([142.8, 43.5]);
  expect(centerOf('atlantis')).toBeNull();
  expect(tourAt([141, 44.5])).toBeNull();
});
