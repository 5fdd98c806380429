import { expect, test } from 'vitest';
import type { CloudFrame } from '@/conditions/cloudFrame';
import { smallTerrain } from '../terrain/smallTerrain.node';
import { summitXZ, windArrow, windRingLayout, windRingPoint } from './windArrows';

test('an arrow grows with the wind and points where it blows', () => {
  expect(windArrow(30, 270)).toEqual({ length: 0.7, opacity: expect.closeTo(0.65), yaw: expect.closeTo(-1.5 * Math.PI) });
  expect([windArrow(0, 0), windArrow(90, 0)]).toEqual([
    { length: 0.4, opacity: 0.35, yaw: -0 },
    { length: 1, opacity: expect.closeTo(0.95), yaw: -0 },
  ]);
  expect([windArrow(-1, 0), windArrow(10, null), windArrow(Number.NaN, 0)]).toEqual([null, null, null]);
});

test('the ridge wind stands over the summit, else the wind at the ground', () => {
  const frame = { sectors: [{ azDeg: 0, windKmh: 20, windFromDeg: 0 }], windKmh: 10, windFromDeg: 90 } as unknown as CloudFrame;
  const ridge = { ...frame, ridgeWindKmh: 60, ridgeWindFromDeg: 270, ridgeHeightM: 1980 };
  expect(windRingLayout(frame, 1898)).toMatchObject({ summit: windArrow(10, 90), summitElevationM: 1958 });
  expect(windRingLayout(ridge, 1898)).toMatchObject({ summit: windArrow(60, 270), summitElevationM: 1980 });
  expect(windRingLayout(ridge, 1984).summitElevationM).toBe(2044);
  expect(windRingLayout(frame, 0).ring.map(Boolean)).toEqual([true, false, false, false, false, false, false, false]);
});

test('places around the peak and on its summit', () => {
  expect([windRingPoint(0, 100), windRingPoint(90, 100)]).toEqual([
    { x: 0, z: expect.closeTo(-112) },
    { x: expect.closeTo(112), z: expect.closeTo(0) },
  ]);
  const twoSummits = smallTerrain([[0, 9, 0], [0, 0, 9]]); // biome-ignore format: one grid
  expect(summitXZ(twoSummits)).toEqual({ x: 0, z: -5 });
});
