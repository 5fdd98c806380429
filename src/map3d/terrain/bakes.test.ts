import { Color } from 'three';
import { expect, test } from 'vitest';
import { RISK_COLOR } from '@/core/ratings';
import type { BakedRun } from '@/core/route';
import type { TerrainData } from '@/terrain/terrainMeta';
import { bakeAo } from './ambientOcclusion';
import { bakeAtesColors } from './atesColours';
import { inSlices } from './inSlices';
import { buildRouteTube } from './routeTube';
import { smallTerrain } from './smallTerrain.node';

test('avalanche terrain tints the ground by its class, and leaves the rest as it is', async () => {
  const terrain = smallTerrain([
    [0, 1, 2],
    [0, 1, 2],
    [0, 1, 2],
  ]);
  const picture = { width: 2, height: 1, data: Uint8Array.from([0, 0, 0, 0, 255, 0, 0, 255]) };
  const colours = (await inSlices(bakeAtesColors(terrain, picture, 2), () => true))!;
  expect([...colours.slice(0, 6)]).toEqual([1, 1, 1, 1, expect.closeTo(0.3), expect.closeTo(0.3)]);
});

test('a hollow sees less of the sky than a plain', async () => {
  const seenIn = async (terrain: TerrainData, size: number) => (await inSlices(bakeAo(terrain, size, size), () => true))!.data;
  const flat = smallTerrain(Array.from({ length: 9 }, () => new Array(9).fill(5)));
  expect(new Set(await seenIn(flat, 4))).toEqual(new Set([255]));
  const hollow = smallTerrain(Array.from({ length: 9 }, (_, y) => Array.from({ length: 9 }, (_, x) => (x === 4 && y === 4 ? 0 : 50))));
  const seen = await seenIn(hollow, 9);
  expect(seen[4 * 40]).toBeLessThan(60);
  expect(seen[0]).toBe(255);
});

const run = (points: number, more: Partial<BakedRun> = {}): BakedRun => ({
  points: Array.from({ length: points }, (_, i) => [10 * i, 100 - i, 0]),
  difficulty: 'red',
  ...more,
});

test('a route becomes a tube in the colour of its difficulty', () => {
  const { geom, color, risk } = buildRouteTube(run(100), 2)!;
  expect([geom.parameters.tubularSegments, geom.parameters.radius, color, risk]).toEqual([50, 11, '#ff5d4a', false]);
  expect(buildRouteTube(run(10))!.geom.parameters.tubularSegments).toBe(16);
  expect([buildRouteTube(run(1)), buildRouteTube(run(0))]).toEqual([null, null]);
});

test('with a danger level the tube shows the risk along the route, where its slopes are known', () => {
  const slopes = Array.from({ length: 20 }, (_, i) => (i < 10 ? 10 : 50));
  const { geom, risk } = buildRouteTube(run(20, { pSlope: slopes, pAspect: slopes }), 1, 3)!;
  const colours = geom.getAttribute('color').array;
  const shown = (ring: number) => [...colours.slice(27 * ring, 27 * ring + 3)].map((channel) => expect.closeTo(channel, 4));
  expect([risk, new Color(RISK_COLOR.green).toArray(), new Color(RISK_COLOR.red).toArray()]).toEqual([true, shown(0), shown(16)]);
  expect(buildRouteTube(run(20, { pSlope: [1], pAspect: [1] }), 1, 3)!.risk).toBe(false);
});
