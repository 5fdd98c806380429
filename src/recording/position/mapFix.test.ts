import { expect, it } from 'vitest';
import {
  type MapFix,
  mapFixDisplayFreshness,
  mapFixFreshness,
  mapFixFromLocation,
  mapPositionDecision,
  nextMapFixTickMs,
  shouldRunForegroundWatch,
} from './mapFix';

const NOW = 1_800_000_000_000;
const FIX: MapFix = { lat: 43, lon: 142, accuracyM: 10, timestampMs: NOW, source: 'live' };

it.each([
  ['sound', { latitude: 43, longitude: 142, accuracy: 0 }, 1, true],
  ['without accuracy', { latitude: 43, longitude: 142, accuracy: null }, 1, false],
  ['beyond the pole', { latitude: 90.0001, longitude: 142, accuracy: 5 }, 1, false],
  ['beyond the date line', { latitude: 43, longitude: -180.1, accuracy: 5 }, 1, false],
  ['of negative accuracy', { latitude: 43, longitude: 142, accuracy: -1 }, 1, false],
  ['without time', { latitude: 43, longitude: 142, accuracy: 5 }, 0, false],
])('a location %s', (_, coords, timestamp, usable) => {
  const fix = mapFixFromLocation({ coords, timestamp }, 'live');
  expect(fix).toEqual(usable ? { lat: 43, lon: 142, accuracyM: 0, timestampMs: 1, source: 'live' } : null);
});

it.each([
  ['now', {}, { state: 'visible', ageMs: 0 }],
  ['30 s ahead', { timestampMs: NOW + 30_000 }, { state: 'visible', ageMs: 0 }],
  ['further ahead', { timestampMs: NOW + 30_001 }, { state: 'stale', ageMs: 30_001 }],
  ['15 minutes old', { timestampMs: NOW - 900_000 }, { state: 'visible', ageMs: 900_000 }],
  ['older', { timestampMs: NOW - 900_001, accuracyM: 500 }, { state: 'stale', ageMs: 900_001 }],
  ['as vague as allowed', { accuracyM: 160 }, { state: 'visible' }],
  ['too vague', { accuracyM: 160.5, lon: 0 }, { state: 'inaccurate', accuracyM: 160.5 }],
  ['on the edge', { lon: 143, lat: 42 }, { state: 'visible' }],
  ['beside the box', { lon: 143.001 }, { state: 'outside', ageMs: 0 }],
])('a position %s', (_, changes, decision) => {
  expect(mapPositionDecision({ ...FIX, ...changes }, [141, 42, 143, 44], NOW)).toMatchObject(decision);
});

it('shows nothing without a position, a box or a clock', () => {
  for (const [fix, box, now] of [
    [null, [-180, -90, 180, 90], NOW],
    [FIX, null, NOW],
    [FIX, [-180, -90, 180, 90], Number.NaN],
  ] as const) {
    expect(mapPositionDecision(fix, box, now)).toEqual({ state: 'none' });
  }
});

it('ages from live over recent to aging, and never calls a cached position live', () => {
  const ages = [0, 59_999, 60_000, 299_999, 300_000, -1, Number.NaN];
  expect(ages.map(mapFixFreshness)).toEqual(['live', 'live', 'recent', 'recent', 'aging', 'aging', 'aging']);
  expect(mapFixDisplayFreshness({ ...FIX, source: 'cached' }, 10_000)).toBe('recent');
  expect(mapFixDisplayFreshness({ ...FIX, source: 'recording' }, 10_000)).toBe('live');
});

it('looks again when the freshness changes', () => {
  const ages = [0, 45_000, 59_500, 60_000, 290_000, 899_500, 900_000, -1, Number.NaN];
  expect(ages.map(nextMapFixTickMs)).toEqual([30_000, 15_000, 1000, 30_000, 10_000, 1000, 30_000, 30_000, 30_000]);
});

it('watches only where the position is needed and comes from nowhere else', () => {
  const screen = { focused: true, appActive: true, recording: false, permissionGranted: true };
  expect(shouldRunForegroundWatch(screen)).toBe(true);
  for (const change of [{ focused: false }, { appActive: false }, { recording: true }, { permissionGranted: false }]) {
    expect(shouldRunForegroundWatch({ ...screen, ...change })).toBe(false);
  }
});
