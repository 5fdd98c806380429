import { expect, it } from 'vitest';
import { type MapViewHandoff, mapViewEntry, spanBounds, spanMFromBounds } from './viewHandoff';

const left: MapViewHandoff = { areaId: 'yotei', from: '3d', lon: 140.8, lat: 42.8, spanM: 1800 };

it.each<[string, object | null, ReturnType<typeof mapViewEntry>]>([
  ['nothing', null, 'fresh'],
  ['the other view', {}, 'adopt'],
  ['its own kind', { from: '2d' }, 'resume'],
  ['another peak', { areaId: 'izari' }, 'fresh'],
  ['no view', { from: '4d' }, 'fresh'],
  ['no span', { spanM: 0 }, 'fresh'],
  ['beyond the pole', { lat: 90.5 }, 'fresh'],
  ['nowhere', { lon: Number.NaN }, 'fresh'],
])('starts a 2D view from what %s left', (_, changes, entry) => {
  expect(mapViewEntry(changes && { ...left, ...changes }, 'yotei', '2d')).toBe(entry);
});

it('turns a span into a narrow box, and back', () => {
  const [west, south, east, north] = spanBounds(140.8, 42.8, 1800);
  expect([north - south, east - west]).toEqual([expect.closeTo(1800 / 111320, 9), expect.closeTo(180 / 111320, 9)]);
  expect(spanMFromBounds([west, south, east, north])).toBeCloseTo(1800, 4);
  expect(spanMFromBounds(spanBounds(140.8, 42.8, 0))).toBeGreaterThan(0);
  expect([[0, 5, 1, 5], [0, 5, 1], [0, Number.NaN, 1, 5], null].map(spanMFromBounds)).toEqual([null, null, null, null]);
});
