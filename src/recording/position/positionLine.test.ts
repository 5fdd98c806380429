import { expect, it } from 'vitest';
import { phone } from '@/platform/phone.web';
import type { MapFix, MapPositionDecision } from '@/recording/position/mapFix';
import type { PositionPermission } from './mapPosition';
import { positionLine } from './positionLine';

const fix: MapFix = { lat: 42.8, lon: 140.8, accuracyM: 7.6, timestampMs: 1, source: 'live' };
const visible = (source: MapFix['source'], ageMs: number): MapPositionDecision => ({ state: 'visible', ageMs, fix: { ...fix, source } });
const pressed: string[] = [];
const press = (name: string) => () => void pressed.push(name);
const position = (permission: PositionPermission, precise = true) => ({
  fix: null,
  nowMs: 0,
  permission,
  canAskAgain: true,
  precise,
  requestPermission: press('ask'),
  retry: press('retry'),
});

it.each([
  ['ask', { state: 'none' }, 'Show my position', 'ask'],
  ['denied', { state: 'none' }, 'Location is off · Settings', 'ask'],
  ['error', visible('live', 0), "Can't get position · Retry", 'retry'],
  ['granted', { state: 'none' }, 'Finding position…', undefined],
  ['granted', { state: 'inaccurate', accuracyM: 200.5 }, 'Waiting for better GPS accuracy · ±201m', undefined],
  ['granted', { state: 'outside', ageMs: 0, fix }, 'You are outside this terrain view', undefined],
  ['granted', visible('live', 59_000), 'Current position · ±8m · Center', 'centre'],
  ['granted', visible('live', 90_000), 'Last known · 2 min · ±8m · Center', 'centre'],
  ['granted', visible('cached', 30_000), 'Last known · 1 min · ±8m · Center', 'centre'],
] as [PositionPermission, MapPositionDecision, string, string | undefined][])(
  'says of %s, %o: %s',
  (permission, decision, label, action) => {
    pressed.length = 0;
    const line = positionLine(position(permission), decision, press('centre'), 'en');
    line?.action?.();
    expect([line?.label, pressed[0]]).toEqual([label, action]);
  },
);

it('sends a user who allows only an approximate position to the settings', () => {
  const line = positionLine(position('granted', false), { state: 'inaccurate', accuracyM: 2000 }, press('centre'), 'en');
  line?.action?.();
  expect([line?.label, phone.opened.at(-1)]).toEqual(['Precise location is off · Settings', 'settings:']);
});
