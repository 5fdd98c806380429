import type { Geometry } from 'geojson';
import { expect, test } from 'vitest';
import { FLAT_M_PER_DEG } from '@/core/geo';
import {
  type FacilityProperties,
  hasFacilities,
  nearbyLabels,
  parkingFromOsm,
  pisteColor,
  pisteLines,
  type ResortOsm,
  relativeBearing,
  whereAmI,
  whereRows,
} from './places';

const LAT = 42.87;
const LON = 140.66;

/** A place in metres east and north of the position that the tests ask about. */
const at = (eastM: number, northM: number) => [
  LON + eastM / (FLAT_M_PER_DEG * Math.cos((LAT * Math.PI) / 180)),
  LAT + northM / FLAT_M_PER_DEG,
];
const point = (eastM: number, northM: number): Geometry => ({ type: 'Point', coordinates: at(eastM, northM) });
const line = (...places: [number, number][]): Geometry => ({ type: 'LineString', coordinates: places.map(([x, y]) => at(x, y)) });

const resort = (...features: [FacilityProperties | null, Geometry | null][]): ResortOsm => ({
  type: 'FeatureCollection',
  features: features.map(([properties, geometry]) => ({ type: 'Feature', properties, geometry })),
});
const named = (places: { name?: string | null }[]) => places.map(({ name }) => name);

test('the nearest of each kind, by the nearest point of its shape', () => {
  const here = whereAmI(
    resort(
      [{ kind: 'piste', name: 'Far' }, line([-900, 390], [900, 390])],
      [{ kind: 'piste', name: 'Near', cls: 'downhill' }, line([300, -200], [300, 200], [900, 900])],
      [{ kind: 'piste', name: 'As near, but later' }, line([-300, -200], [-300, 200])],
      [{ kind: 'lift', name: 'Passing overhead' }, line([-2000, 10], [2000, 10])],
      [{ kind: 'lift', name: 'Starts here' }, line([900, 0], [100, 0])],
      [{ kind: 'lift', name: 'No line' }, point(5, 5)],
      [{ kind: 'parking' }, { type: 'Polygon', coordinates: [[at(-50, -50), at(60, -50), at(60, 70), at(-50, 70), at(-50, -50)]] }],
      [{ kind: 'hut', name: 'Too far' }, point(0, 1501)],
      [{ kind: 'hut' }, null],
      [null, point(0, 0)],
      [{ kind: 'hut', name: 'Empty' }, line()],
    ),
    LAT,
    LON,
  );
  expect(here.piste).toMatchObject({ name: 'Near', cls: 'downhill', distM: expect.closeTo(300, 1), bearingDeg: expect.closeTo(90, 1) });
  expect(here.lift).toMatchObject({ name: 'Starts here', distM: expect.closeTo(100, 1), lon: at(100, 0)[0] });
  expect(here.parking).toMatchObject({ name: null, distM: expect.closeTo(50, 1) });
  expect(here.hut).toBeNull();
  expect(whereAmI(null, LAT, LON)).toEqual({ piste: null, lift: null, parking: null, hut: null });
  expect(whereAmI({} as ResortOsm, LAT, LON).piste).toBeNull();
});

test('on a ski area its runs and lifts hide huts and car parks', () => {
  const off: [FacilityProperties, Geometry][] = [
    [{ kind: 'parking' }, point(20, 0)],
    [{ kind: 'hut' }, point(10, 0)],
  ];
  const kinds = (collection: ResortOsm) => whereRows(whereAmI(collection, LAT, LON)).map(({ kind }) => kind);
  expect(kinds(resort(...off))).toEqual(['hut', 'parking']);
  expect(kinds(resort(...off, [{ kind: 'piste' }, point(399, 0)]))).toEqual(['piste']);
  expect(whereRows(null)).toEqual([]);
});

test('labels are the nearest names, once each and not crowded', () => {
  const collection = resort(
    [{ kind: 'piste', name: 'A', cls: 'downhill' }, point(100, 0)],
    [{ kind: 'piste', name: 'A', cls: 'downhill' }, point(-400, 0)],
    [{ kind: 'piste', name: 'A', cls: 'nordic' }, point(0, 200)],
    [{ kind: 'lift', name: 'B' }, point(250, 0)],
    [{ kind: 'lift', name: 'B' }, point(500, 0)],
    [{ kind: 'piste' }, point(1, 0)],
    [{ kind: 'hut', name: 'C' }, point(2, 0)],
  );
  expect(nearbyLabels(collection, LAT, LON).map(({ name, cls }) => `${name} ${cls}`)).toEqual(['A downhill', 'A nordic', 'B null']);
  expect(nearbyLabels(collection, LAT, LON, 600, 2)).toHaveLength(2);
  // The near B crowds the first A; the far one does not.
  expect(nearbyLabels(collection, LAT, LON, 600, 4, 200).map(({ distM }) => Math.round(distM))).toEqual([100, 200, 500]);
});

test('car parks are ordered by true distance, not by degrees', () => {
  const collection = resort(
    [{ kind: 'parking', name: 'North' }, point(0, 1000)],
    [{ kind: 'parking', name: 'East' }, point(900, 0)],
    [{ kind: 'parking' }, { type: 'Point', coordinates: [Number.NaN, LAT] }],
    [{ kind: 'parking', name: 'Outline' }, line([0, 0], [1, 1])],
  );
  expect(named(parkingFromOsm(collection, [LON, LAT]))).toEqual(['East', 'North']);
  expect(named(parkingFromOsm(collection))).toEqual(['North', 'East']);
  expect(parkingFromOsm(collection, [LON, LAT], -1)).toEqual([]);
});

test('what the map draws of a collection', () => {
  const run = line([0, 0], [5, 5]);
  const collection = resort([{ kind: 'piste', name: '' }, run], [{ kind: 'piste' }, line([0, 0])], [{ kind: 'road' }, run]);
  expect(pisteLines(collection)).toEqual([{ kind: 'piste', pts: (run as { coordinates: unknown }).coordinates }]);
  expect(hasFacilities(collection)).toBe(true);
  expect(hasFacilities(resort([{ kind: 'road' }, run]))).toBe(false);
  expect([pisteColor('expert'), pisteColor('constructor'), pisteColor(null)]).toEqual(['#11151b', null, null]);
});

test.each([
  [90, 270, -180],
  [10, 350, 20],
  [350, 10, -20],
  [10, null, null],
])('a bearing of %s seen from a heading of %s is %s', (bearing, heading, expected) => {
  expect(relativeBearing(bearing, heading)).toBe(expected);
});
