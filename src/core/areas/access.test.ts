import { afterEach, expect, test } from 'vitest';
import { routeLonLat } from '@/core/routeLine';
import { accessFor, accessSeededAreaIds, entriesFor, entryFreshness, nearestEntries, parkingNearStart, routeStart } from './access';
import { PENDING_ENTRANCES } from './accessData';
import { AREAS, makeGlobalArea, setExtraAreas } from './areas';

afterEach(() => setExtraAreas([]));

test('every peak of the catalogue has its ways in, or is known to lack them', () => {
  expect(accessSeededAreaIds()).toEqual(['yotei', 'asahidake', 'tokachidake', 'annupuri', 'furanodake', 'kurodake']);
  const pending = PENDING_ENTRANCES.map(({ areaId }) => areaId);
  expect([...accessSeededAreaIds(), ...pending].sort()).toEqual(AREAS.map(({ id }) => id).sort());
});

test('the access summary of a peak', () => {
  expect(accessFor('annupuri')).toMatchObject({ lifts: [], parking: [], crowd: null, road: { kind: 'road' } });
  expect(accessFor('annupuri')?.entries).toEqual(Array.from({ length: 11 }, (_, i) => `niseko-g${i + 1}`));
  expect(accessFor('kurodake')).toMatchObject({ entries: ['kurodake-station'], lifts: [{ kind: 'ropeway' }] });
  expect(accessFor('nowhere')).toBeNull();
  const added = makeGlobalArea('Mine', 142, 43);
  setExtraAreas([added]);
  expect(accessFor(added.id)).toEqual({ areaId: added.id, entries: [], lifts: [], parking: [], crowd: null, asOf: '2026-09-22' });
});

test('entries and car parks are ordered from the start point', () => {
  const makkari = entriesFor('yotei').find(({ id }) => id === 'yotei-makkari')!;
  const near = nearestEntries('yotei', makkari);
  expect(near[0]).toEqual({ entry: makkari, km: 0 });
  expect(near.map(({ km }) => km)).toEqual(near.map(({ km }) => km).sort((a, b) => a - b));
  expect(nearestEntries('rishiri', makkari)).toEqual([]);
  const lot = (lat: number) => ({ name: makkari.name, lat, lon: makkari.lon, capacitySource: 'official' });
  const access = { ...accessFor('yotei')!, parking: [lot(43.5), lot(42.8), lot(43), lot(44)] };
  expect(parkingNearStart(access, makkari).map(({ lat }) => lat)).toEqual([42.8, 43, 43.5]);
});

test('an entry is fresh for a year after it was confirmed', () => {
  const entry = entriesFor('yotei')[0]!;
  expect(entryFreshness(entry, '2027-09-05').stale).toBe(false);
  expect(entryFreshness(entry, '2027-09-06').stale).toBe(true);
});

const TERRAIN = { bbox: [142, 43, 143, 44], metric: [1000, 500], ele: [800, 2000] } as const;

test('route points become places on the map, broken and repeated ones left out', () => {
  const toMap = (points: Parameters<typeof routeLonLat>[0]) => routeLonLat(points, TERRAIN.bbox, TERRAIN.metric, 800);
  expect(
    toMap([
      [0, 0, 0],
      [500, 10, 250],
      [-500, 0, -250],
    ]),
  ).toEqual([
    { lon: 142.5, lat: 43.5, eleM: 800 },
    { lon: 143, lat: 43, eleM: 810 },
    { lon: 142, lat: 44, eleM: 800 },
  ]);
  const [a, b] = [
    [10, 5, 10],
    [20, 5, 20],
  ] as const;
  expect(toMap([a, a, null, [1, 2], [1, Number.NaN, 2], b, a])).toHaveLength(3);
  for (const metric of [
    [0, 500],
    [500, -1],
  ] as const)
    expect(routeLonLat([a, b], TERRAIN.bbox, metric, 800)).toEqual([]);
});

test('a route starts at its lower end', () => {
  const startOf = (...points: number[][]) => routeStart({ points }, TERRAIN);
  expect(startOf([0, 9, 0], [500, 3, 250])).toEqual({ lon: 143, lat: 43 });
  expect(startOf([0, 3, 0], [500, 3, 250])).toEqual({ lon: 142.5, lat: 43.5 });
  expect(startOf([1, 2])).toBeNull();
  expect(routeStart({ points: [[0, 0, 0]] }, { ...TERRAIN, metric: [0, 500] })).toBeNull();
});
