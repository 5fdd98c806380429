/*
 * Runs the powder bakes to their end on grids of 9 by 9 posts, 10 m apart, at step 1, so that each
 * post of the terrain has its own entry in the result. Entries are found at 9 × row + column,
 * where rows run southwards and columns eastwards. The terrains are simple enough that the shade
 * or colour of a post follows from where the sun stands.
 */
import { expect, test } from 'vitest';
import { inSlices } from './inSlices';
import { bakePowderMask, livePowderFields } from './powderShade';
import { smallTerrain } from './smallTerrain.node';

const JANUARY = Date.UTC(2027, 0, 15);
/**
 * The callback keeps the work wanted, so inSlices cannot give up with null and the `!` holds.
 */
const worked = async <Result>(work: Generator<void, Result>): Promise<Result> => (await inSlices(work, () => true))!;
const square = (heightAt: (column: number, row: number) => number) =>
  smallTerrain(Array.from({ length: 9 }, (_, row) => Array.from({ length: 9 }, (_, column) => heightAt(column, row))));
const row = (field: Float32Array, at: number) => [...field.slice(9 * at, 9 * at + 9)];

test('a ridge throws its shade away from the sun', async () => {
  const ridge = square((column) => (column === 4 ? 100 : 0));
  const { shadowP: morning } = await worked(livePowderFields(ridge, 9, JANUARY, 1));
  const { shadowP: afternoon } = await worked(livePowderFields(ridge, 14.5, JANUARY, 1));
  // The sun stands in the south-east, then in the south-west; the southern edge is lit.
  expect(row(morning, 4)).toEqual([expect.any(Number), expect.any(Number), 1, 1, 0, 0, 0, 0, 0]);
  expect(row(afternoon, 4)).toEqual([0, 0, 0, 0, 0, 1, 1, expect.any(Number), expect.any(Number)]);
});

test('a post a little below the ray is in half shade', async () => {
  const { shadowP } = await worked(
    livePowderFields(
      square((_, row) => (row === 8 ? 20 : 0)),
      11.6,
      JANUARY,
      1,
    ),
  );
  // At noon the sun is 26° high: 10 m behind the edge its ray has come down by 5 m.
  expect(shadowP[9 * 7 + 4]).toBeCloseTo(15 / 30, 1);
});

test('before sunrise all is shade', async () => {
  const { shadowP } = await worked(
    livePowderFields(
      square(() => 0),
      6,
      JANUARY,
      1,
    ),
  );
  // Flat ground casts no shade of its own, so the ones can only come from the fill for an hour
  // without a sun.
  expect(new Set(shadowP)).toEqual(new Set([1]));
});

test('over a day the slopes in the sun turn orange and those behind them blue', async () => {
  const valley = square((_, row) => 8 * Math.abs(row - 4));
  const { data } = await worked(bakePowderMask(valley, 'allday', JANUARY, 1));
  // The ground rises both ways from row 4: row 6 looks north, row 2 south. Each slice starts at
  // its post's four bytes, so 0 is red and 2 is blue.
  const [facingNorth, facingSouth] = [data.slice(4 * (9 * 6 + 4)), data.slice(4 * (9 * 2 + 4))];
  expect(facingNorth[2]).toBeGreaterThan(3 * facingNorth[0]!);
  expect(facingSouth[0]).toBeGreaterThan(3 * facingSouth[2]!);
});
