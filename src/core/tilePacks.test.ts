import { expect, test } from 'vitest';
import { areaAt, areasAt, isAreaId, OSM_AREA_FALLBACK } from './areas/facilityAreas';
import { estimateTilePack, padBounds, tierMaxZ } from './tilePacks';

test('a tile pack is estimated by the tiles of its zooms', () => {
  const box = [140.75, 42.77, 140.86, 42.86] as const;
  // The box with its margin covers 4, 6, 20, 72, 255, 960 and 3717 tiles from zoom 11 to 17.
  expect(estimateTilePack(box, 15)).toEqual({ tiles: 2664, bytes: 2664 * 22847 });
  expect(estimateTilePack(box)).toEqual({ tiles: 6381, bytes: 6381 * 17517 });
  expect(estimateTilePack(box, 10).tiles).toBe(12);
  expect(estimateTilePack(box, 9)).toEqual({ tiles: 0, bytes: 0 });
  expect(['standard', 'high', 'other'].map(tierMaxZ)).toEqual([15, 16, 15]);
});

test('a box grows by the same distance on every side', () => {
  const [west, south, east, north] = padBounds([10, 59, 11, 61], 111.32);
  expect([west, south, east, north].map((deg) => Math.round(deg * 1e6) / 1e6)).toEqual([8, 58, 13, 62]);
});

test('the areas around a place, the smallest first', () => {
  const ids = (lon: number, lat: number) => areasAt(OSM_AREA_FALLBACK, lon, lat).map(({ id }) => id);
  expect(ids(140.66, 42.87).join()).toBe('niseko,weisshorn,iwaonupuri,nitonupuri,chisenupuri,annupuri,shakunagedake');
  expect(ids(140.80655, 42.81682)).toEqual(['shiribetsudake', 'yotei']);
  expect(ids(142.30291, 43.30726)).toEqual(['furano']);
  expect(areaAt(OSM_AREA_FALLBACK, 139, 35)).toBeNull();
  expect(areasAt(null, 140.66, 42.87)).toEqual([]);
});

test('an id from outside cannot leave its folder', () => {
  expect(['yotei', 'a.b-c_9'].every(isAreaId)).toBe(true);
  expect(['../x', 'a..b', 'a/b', 'a?b', 'é', '', 7, null].some(isAreaId)).toBe(false);
});
