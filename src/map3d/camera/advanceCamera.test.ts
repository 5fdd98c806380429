import { beforeEach, expect, test } from 'vitest';
import { advanceCamera, defaultLook, placeCamera } from './advanceCamera';
import { cameraMotion, focus, introSpin, orbit, orbitVel, panOffset, panVel, zoomAnim } from './cameraState';

const R = 5000;
const look = defaultLook(R);

beforeEach(() => {
  Object.assign(orbit, { az: 0, pol: 0.85, dist: 1, distMin: 0.35, drag: false, touched: false });
  Object.assign(orbitVel, { az: 0, pol: 0 });
  Object.assign(panVel, { x: 0, z: 0 });
  Object.assign(panOffset, { x: 0, z: 0 });
  Object.assign(introSpin, { startedAtMs: Number.NEGATIVE_INFINITY, rotatedRad: 0 });
  Object.assign(look, defaultLook(R));
  focus.target = null;
});

const frame = (dtS = 1 / 60, nowMs = 0) => advanceCamera(look, R, dtS, nowMs);

test('a fresh view turns slowly for 20 s, and not under a finger', () => {
  introSpin.startedAtMs = 1000;
  frame(0.1, 2000);
  expect(orbit.az).toBeCloseTo(0.0072);
  orbit.drag = true;
  frame(0.1, 3000);
  orbit.drag = false;
  frame(0.1, 21_000);
  expect(orbit.az).toBeCloseTo(0.0072);
});

test('motion dies away alike at every frame rate, and ends at the limits', () => {
  Object.assign(orbitVel, { az: 1, pol: 1 });
  frame(1 / 30);
  expect(orbitVel.az).toBeCloseTo(0.95 * 0.95);
  orbit.pol = 1.449;
  frame();
  expect([orbit.pol, orbitVel.pol]).toEqual([1.45, 0]);
  expect(orbitVel.az).toBeGreaterThan(0);

  Object.assign(panOffset, { x: 1.5 * R - 1, z: 0 });
  Object.assign(panVel, { x: 900, z: 900 });
  frame();
  expect([panOffset.x, panVel.x]).toEqual([1.5 * R, 0]);
  expect(panVel.z).toBeCloseTo(900 * 0.88);
});

test('a zoom takes a quarter of a second', () => {
  Object.assign(zoomAnim, { active: true, from: 1, to: 0.7, t: 0 });
  frame(0.125);
  expect(orbit.dist).toBeCloseTo(1 - 0.3 * 0.875);
  frame(0.125);
  expect([orbit.dist, zoomAnim.active]).toEqual([expect.closeTo(0.7), false]);
});

test('the view eases towards its focus and comes to rest there', () => {
  focus.target = { x: 1000, y: 200, z: 0 };
  frame();
  expect([look.x, cameraMotion.focusEasing]).toEqual([expect.closeTo(120), true]);
  for (let i = 0; i < 80; i++) frame();
  expect([look, cameraMotion.focusEasing]).toEqual([focus.target, false]);
});

test('the camera looks from the south, and stays above the ground', () => {
  const position = { x: 0, y: 0, z: 0 };
  const lookAt = { x: 0, y: 0, z: 0 };
  placeCamera(look, R, () => 0, position, lookAt);
  expect([position.x, lookAt]).toEqual([0, look]);
  expect(position.z).toBeCloseTo(2.3 * R * Math.sin(0.85));

  Object.assign(orbit, { dist: 0.35, pol: 1.4 });
  placeCamera(look, R, () => 3000, position, lookAt);
  expect(lookAt.y).toBe(3000);
  placeCamera(look, R, (_, z) => (z > 100 ? 9000 : 0), position, lookAt);
  expect(position.y).toBe(9025);
});
