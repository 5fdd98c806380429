import { expect, test } from 'vitest';
import { smallTerrain } from './smallTerrain.node';
import { boundaryPosts, skirtGeometry } from './TerrainSkirt';

test('the walls stand on every corner of the terrain', () => {
  const ring = (columns: number, rows: number) => boundaryPosts([columns, rows]).join(' ');
  expect(ring(9, 9)).toBe('0,0 4,0 8,0 8,4 8,8 4,8 0,8 0,4 0,0');
  expect(ring(10, 7)).toBe('0,0 4,0 8,0 9,0 9,4 9,6 5,6 1,6 0,6 0,2 0,0');
  expect(ring(2, 2)).toBe('0,0 1,0 1,1 0,1 0,0');
});

test('the block reaches deeper below high mountains', () => {
  const footOf = (reliefM: number) => {
    const geometry = skirtGeometry(smallTerrain([[0, reliefM], [0, 0]], { vexag: 1.5 })); // biome-ignore format: one grid
    geometry.computeBoundingBox();
    return geometry.boundingBox!.min.y;
  };
  expect([footOf(400), footOf(1000)]).toEqual([-105, -240]);
});
