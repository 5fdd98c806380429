import { describe, expect, it } from 'vitest';
import { BUDDY_PALETTE, colorFor, mergePresence, pickMeet } from './presence';

const NOW = Date.UTC(2027, 1, 14);
const at = (ts: number, more: object = {}) => ({
  name: 'Aki',
  lat: 42.8,
  lon: 140.8,
  ele: 900,
  speed: 1,
  heading: 90,
  battery: 0.5,
  ts,
  ...more,
});

describe('what phones tell of their owners', () => {
  it('is reduced to the newest record of each member, the first of equals', () => {
    const party = mergePresence(
      { b: [at(1, { name: 'old' }), at(2, { name: 'new' }), at(2, { name: 'late' })], a: [at(5)], none: [] },
      NOW,
    );
    expect([...party].map(([key, { name }]) => [key, name])).toEqual([
      ['b', 'new'],
      ['a', 'Aki'],
    ]);
  });

  it('cannot harm the party, however broken or hostile', () => {
    const party = mergePresence(
      {
        long: [at(1, { name: 'a name of more than sixteen', presence_ref: 'x' })],
        nowhere: [at(1, { lat: 400 })],
        half: [at(1, { lon: null })],
        texts: [at(1, { name: 7, ele: '900', speed: Number.NaN, heading: {}, battery: '1' })],
        timeless: [at(Number.NaN), { name: 'x' }, null, 'text'],
        trap: [at(1, { meet: { lat: 91, lon: 0, ts: 1 } })],
        future: [at(1, { meet: { lat: 42, lon: 140, ts: NOW + 86_400_001 } })],
      },
      NOW,
    );
    expect(party.has('timeless')).toBe(false);
    expect(party.get('long')).toEqual(at(1, { name: 'a name of more t' }));
    expect([party.get('nowhere'), party.get('half')].map((record) => [record?.lat, record?.lon])).toEqual([
      [null, null],
      [null, null],
    ]);
    expect(party.get('texts')).toEqual(at(1, { name: '', ele: null, speed: null, heading: null, battery: null }));
    expect(pickMeet(party)).toBeNull();
  });
});

it('picks the same meeting point on every phone', () => {
  const points = [
    { lat: 42, lon: 140, ts: 5 },
    { lat: 43, lon: 140, ts: 5 },
    { lat: 43, lon: 141, ts: 5 },
    { lat: 44, lon: 140, ts: 4 },
  ];
  for (const order of [points, points.toReversed()]) {
    expect(pickMeet(mergePresence(Object.fromEntries(order.map((meet, i) => [`phone ${i}`, [at(1, { meet })]])), NOW))).toEqual(points[2]);
  }
});

it('draws a member in the same colour on every phone', () => {
  expect(['', 'a', 'abc'].map(colorFor)).toEqual(['#4da3ff', '#2ee6d6', '#b98cff']);
  expect(BUDDY_PALETTE).toContain(colorFor('6f1c0f6e-9a3b-4a53-8b2c-2f1d7f0d9f11'));
});
