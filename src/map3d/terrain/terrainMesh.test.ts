/*
 * Builds small terrains whose heights, slopes and corners can be worked out by hand, and compares
 * single vertices, the sampled ground and projected places with them. The posts are 10 m apart, so
 * five in a row span 40 m, from -20 to 20 around the middle. At step 1 vertex n is post n of the
 * grid, counted row by row from the north-west.
 */
import { Color } from 'three';
import { expect, test } from 'vitest';
import { SLOPE_BANDS } from '@/core/ratings';
import { smallTerrain } from './smallTerrain.node';
import { makeHeightSampler, projectLonLat } from './terrainFrame';
import { buildTerrainGeometry } from './terrainMesh';

const rising = (perPostM: number, posts = 5) => Array.from({ length: posts }, () => Array.from({ length: posts }, (_, i) => i * perPostM));
const bandColour = (band: number) => new Color(SLOPE_BANDS[band]!.hex).toArray();
const at = (geometry: ReturnType<typeof buildTerrainGeometry>, name: string, vertex: number) => {
  const { array, itemSize } = geometry.getAttribute(name);
  return [...array.slice(vertex * itemSize, (vertex + 1) * itemSize)];
};

test('every second post becomes a vertex; what the step does not reach is left out', () => {
  for (const posts of [5, 6]) {
    const geometry = buildTerrainGeometry(smallTerrain(rising(1, posts)), 2);
    // Five posts give columns 0, 2 and 4; six give the same and leave out column 5. That is 3 × 3
    // vertices and 2 × 2 cells of two triangles.
    expect([geometry.getAttribute('position').count, geometry.index!.count / 3]).toEqual([9, 8]);
    expect(at(geometry, 'uv', 2)).toEqual([expect.closeTo(4 / (posts - 1)), 0]);
  }
});

test('heights are exaggerated, slopes are coloured as they are', () => {
  const terrain = smallTerrain(rising(10 * Math.tan((32 * Math.PI) / 180)), { vexag: 2 });
  const geometry = buildTerrainGeometry(terrain, 1);
  const middle = 12;
  expect(at(geometry, 'position', 0)).toEqual([-20, 0, -20]);
  expect(at(geometry, 'position', 24)).toEqual([20, expect.closeTo(2 * terrain.meta.ele[1], 3), 20]);
  expect(at(geometry, 'color', middle)).toEqual(bandColour(2).map((channel) => expect.closeTo(channel, 5)));
  const [x, y, z] = at(geometry, 'normal', middle);
  expect([-x! / y!, z]).toEqual([expect.closeTo(2 * Math.tan((32 * Math.PI) / 180), 3), expect.closeTo(0)]);
});

test('a slope is measured over its baseline, and less at the rim', () => {
  const stepped = [0, 0, 0, 20, 20, 20, 20];
  const terrain = smallTerrain(
    Array.from({ length: 7 }, () => stepped),
    { slopeBaseM: 60 },
  );
  const geometry = buildTerrainGeometry(terrain, 1);
  // Vertex 24 is the middle post. Its difference spans all six cells, 20 m over 60 m, where its
  // direct neighbours would give 20 m over 20 m.
  expect(at(geometry, 'normal', 24)[0]).toBeCloseTo(-(20 / 60) / Math.hypot(1, 20 / 60), 4);
});

test('the ground between the posts and beyond the rim', () => {
  // An undefined `vexag` overwrites the 1 that smallTerrain sets, so the default of 1.45 applies.
  const groundAt = makeHeightSampler(
    smallTerrain(
      [
        [0, 100],
        [100, 200],
      ],
      { vexag: undefined },
    ),
  );
  expect(groundAt(0, 0)).toBeCloseTo(100 * 1.45, 2);
  expect(groundAt(-50, -5)).toBeCloseTo(0);
  expect(groundAt(50, 50)).toBeCloseTo(200 * 1.45, 2);
});

test('places lie between the corners of the terrain', () => {
  const { meta } = smallTerrain(rising(1));
  expect(projectLonLat(140, 43, meta)).toEqual({ u: 0, v: 0, x: -20, z: -20 });
  expect(projectLonLat(141.5, 42, meta)).toEqual({ u: 1.5, v: 1, x: 40, z: 20 });
});
