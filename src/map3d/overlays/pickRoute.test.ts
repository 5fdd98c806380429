import { afterEach, expect, test } from 'vitest';
import type { BakedRun } from '@/core/route';
import { pick } from '../camera/cameraState';
import { pickRoute } from './pickRoute';

const run = (x: number, z: number): BakedRun => ({
  points: [
    [x, 10, z],
    [x, 20, z],
  ],
});

afterEach(() => {
  pick.project = null;
});

test('a tap means the nearest route in sight, the earlier one of two', () => {
  const runs = [run(0.5, 0), run(-0.1, 0), run(0.1, 0), run(0, 2), { points: [] }];
  expect(pickRoute(runs, 0, 0, 1)).toBeNull();
  // Heights play no part in this picture; z above 1 lies behind the camera.
  pick.project = ({ x, z }) => ({ x, y: 0, z });
  expect([pickRoute(runs, 0, 0, 1), pickRoute(runs, 0.45, 0.05, 1), pickRoute(runs, 0.3, 0, 1)]).toEqual([1, 0, null]);
});

test('routes are looked for where they are drawn', () => {
  pick.project = ({ x, y }) => ({ x, y: y / 100, z: 0 });
  expect([pickRoute([run(0, 0)], 0, 0.4, 2), pickRoute([run(0, 0)], 0, 0.4, 1)]).toEqual([0, null]);
});
