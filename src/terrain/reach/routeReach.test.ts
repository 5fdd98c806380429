import { expect, it } from 'vitest';
import { geometryBucket, RETURN_GEOMETRY, type ReachCluster, type ReachField, roundClimbM, roundPushKm } from './reach';
import { buildReachMask, type ReachMask, reachSwatch, srgbToLinear8 } from './reachMask';
import { geometryAt, homeLabelOf, sampleRouteReach } from './routeReach';

type Cell = [skin: number, climb: number, push: number, maxslope: number];
const BLUE: Cell = [1, 3, 12, 35];
const AMBER: Cell = [9, 60, 75, 60];
const RED: Cell = [9, 61, 0, 0];
const NO_WAY: Cell = [255, 255, 255, 255];

/** The picture in one go. */
function maskOf(...field: Parameters<typeof buildReachMask>): ReachMask {
  const work = buildReachMask(...field);
  for (;;) {
    const { done, value } = work.next();
    if (done) return value;
  }
}

/** A field of cells, cluster after cluster. */
function fieldOf(
  cells: readonly Cell[],
  clusters: ReachCluster[] = [{ id: 'a', name: '北口', en: 'North', ja: ' ', lon: 0, lat: 0 }],
): ReachField {
  const plane = (i: number) => Uint8Array.from(cells, (cell) => cell[i]!);
  return {
    meta: { v: 2, model: 'bc', quant: 5, clusters, geometry: RETURN_GEOMETRY },
    skin: plane(0),
    climb: plane(1),
    push: plane(2),
    maxslope: plane(3),
  };
}

it.each<[string, Cell, string]>([
  ['at the blue limits', BLUE, 'blue'],
  ['one climb step above', [1, 4, 12, 35], 'amber'],
  ['steeper than blue', [1, 0, 0, 36], 'amber'],
  ['without a steepest cell', [1, 0, 0, 255], 'amber'],
  ['at the amber limits', AMBER, 'amber'],
  ['one push step above', [1, 0, 76, 0], 'red'],
  ['beyond the range of the planes', [254, 0, 0, 0], 'red'],
  ['climb beyond the range', [1, 254, 0, 0], 'red'],
])('calls a cell %s %j %s, in the figures and in the picture', (_, cell, bucket) => {
  expect(geometryBucket(geometryAt(fieldOf([cell]), 0, 1))).toBe(bucket);
  const tint = { blue: '#2e6fe8', amber: '#ff9d20', red: '#d7263d' }[bucket]!;
  expect([...maskOf(fieldOf([cell]), 1, 1).data.slice(0, 3)]).toEqual(srgbToLinear8(tint));
});

it('reads the cheapest trailhead, the first of equals', () => {
  const two = [
    { id: 'a', name: 'A', en: 'A', lon: 0, lat: 0 },
    { id: 'b', name: 'B', en: 'B', ja: 'ビー', lon: 0, lat: 0 },
  ];
  const clusterOf = (...skins: number[]) =>
    geometryAt(
      fieldOf(
        skins.map((skin) => [skin, 0, 0, 0]),
        two,
      ),
      0,
      1,
    );
  expect([clusterOf(7, 7).cluster, clusterOf(8, 7).cluster, clusterOf(255, 255).cluster]).toEqual([0, 1, 0]);
  expect(clusterOf(255, 254)).toMatchObject({ cluster: 1, state: 'cap', climbM: Number.POSITIVE_INFINITY });
  expect([homeLabelOf(two, true), homeLabelOf(two, false), homeLabelOf([], true)]).toEqual(['A / ビー', 'A / B', '—']);
});

it('sums a route up', () => {
  // 3 × 2 posts, 100 m apart.
  const field = fieldOf([BLUE, AMBER, RED, NO_WAY, BLUE, BLUE]);
  const sample = (...points: [number, number][]) =>
    sampleRouteReach(
      points.map(([x, z]) => [x, 0, z]),
      field,
      3,
      2,
      200,
      100,
    );
  expect(sample([-100, -50], [0, -50], [-100, 50], [-160, 0])).toEqual({
    hasBake: true,
    origin: 'baked',
    homeLabel: '北口',
    maxClimbM: 300,
    maxPushM: 3750,
    maxSlopeDeg: 60,
    worstBucket: 'red',
    crossesWarnLine: true,
    sampled: 3,
    offGrid: 1,
    unreachable: 1,
    clusterCount: 1,
  });
  expect(sample([-100, 50])).toMatchObject({ worstBucket: 'red', maxClimbM: null, unreachable: 1 });
  expect(sample()).toMatchObject({ worstBucket: null, crossesWarnLine: false, maxSlopeDeg: null, sampled: 0 });
});

it('draws borders where the colour changes', () => {
  const row = (...cells: Cell[]) => cells;
  const { data, width, height } = maskOf(fieldOf(row(BLUE, BLUE, BLUE, AMBER, AMBER, RED, RED, RED)), 8, 1, 1);
  expect([width, height]).toEqual([8, 1]);
  const border = srgbToLinear8('#10151c').join();
  const noReturn = srgbToLinear8('#ff2e2e').join();
  const colours = Array.from({ length: 8 }, (_, i) => data.slice(4 * i, 4 * i + 3).join());
  expect(colours.slice(1, 7)).toEqual([
    srgbToLinear8('#2e6fe8').join(),
    border,
    border,
    noReturn,
    noReturn,
    srgbToLinear8('#d7263d').join(),
  ]);
  expect(maskOf(fieldOf(new Array(25).fill(BLUE)), 5, 5)).toMatchObject({ width: 3, height: 3 });
});

it('mixes the legend and rounds the figures', () => {
  expect(['blue', 'amber', 'red'].map((bucket) => reachSwatch(bucket as 'blue'))).toEqual(['#4871d1', '#e0924b', '#b2545f']);
  expect([roundClimbM(12.5), roundClimbM(297), roundPushKm(1250), roundPushKm(49)]).toEqual([15, 295, 1.3, 0]);
});
