import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { events } from '@/platform/handset.web';
import { cosmeticMotion, introSpin, orbit, orbitVel } from '../camera/cameraState';
import { dawn } from '../sky/dawn';
import { driveFrames, glContextGone } from './driveFrames';
import { invalidateMapFrame } from './invalidation';

const context = { getError: () => 0 };
const clock: number[] = [];
let stop = () => {};

/** Lets the display refresh 60 times a second. */
const refreshFor = (ms: number) => vi.advanceTimersByTime(ms);
function drawnIn(ms: number): number {
  const before = clock.length;
  refreshFor(ms);
  return clock.length - before;
}

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(dawn, { revealed: true });
  Object.assign(orbit, { drag: false, touched: true });
  introSpin.startedAtMs = Number.NEGATIVE_INFINITY;
  clock.length = 0;
  stop = driveFrames(
    (at) => void clock.push(at),
    context,
    () => {},
  );
});
afterEach(() => {
  stop();
  events.foreground.tell(true);
  Object.assign(cosmeticMotion, { clouds: false, snowfall: false, gpsPulse: false, active: false });
  vi.useRealTimers();
});

test('a still picture is drawn once, and again for each change', () => {
  expect(drawnIn(10_000)).toBe(1);
  invalidateMapFrame();
  invalidateMapFrame();
  expect(drawnIn(10_000)).toBe(1);
  expect(clock).toEqual([0, 0]);
});

test('a drag is drawn faster than what moves by itself', () => {
  refreshFor(100);
  orbit.drag = true;
  invalidateMapFrame();
  expect(drawnIn(1000)).toBeGreaterThan(55);
  orbit.drag = false;
  orbitVel.az = 1;
  expect(drawnIn(1000)).toBeLessThan(32);
  orbitVel.az = 0;
  refreshFor(100);
  expect(drawnIn(1000)).toBe(0);
});

test('snow falls for five seconds after the last touch', () => {
  cosmeticMotion.snowfall = true;
  invalidateMapFrame({ resumeCosmetics: true });
  expect(drawnIn(4900)).toBeGreaterThan(100);
  expect(cosmeticMotion.active).toBe(true);
  refreshFor(200);
  expect([drawnIn(5000), cosmeticMotion.active]).toEqual([0, false]);
});

test('out of sight nothing is drawn, and the time away does not count', () => {
  orbitVel.az = 1;
  invalidateMapFrame();
  refreshFor(1000);
  events.foreground.tell(false);
  expect(drawnIn(60_000)).toBe(0);
  const left = clock.at(-1)!;
  events.foreground.tell(true);
  refreshFor(17);
  expect(clock.at(-1)).toBe(left);
  orbitVel.az = 0;
});

test('a picture that fails ends the driver and is reported', () => {
  const failures: unknown[] = [];
  const failing = driveFrames(
    () => {
      throw new Error('no picture');
    },
    context,
    (reason) => failures.push(reason),
  );
  refreshFor(1000);
  invalidateMapFrame();
  refreshFor(1000);
  expect(failures).toEqual([new Error('no picture')]);
  failing();
});

test('a context that answers no number is gone', () => {
  const broken = () => {
    throw new Error('dead');
  };
  expect([null, {}, { getError: () => undefined }, { getError: broken }, context].map(glContextGone)).toEqual([
    true,
    true,
    true,
    true,
    false,
  ]);
});
