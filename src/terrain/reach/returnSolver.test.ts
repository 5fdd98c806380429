import { expect, it } from 'vitest';
import { cellFromLonLat, lonLatFromCell } from '@/terrain/gridPosition';
import {
  computeUserReach,
  quantiseUserReach,
  type ReachDims,
  releaseUserReach,
  resumeUserReach,
  startUserReach,
  stepUserReach,
  userReachFeasible,
} from './returnSolver';

/** A grid with 10 m between its cells; heights in decimetres. */
const grid = (W: number, H: number): ReachDims => ({ W, H, wm: (W - 1) * 10, hm: (H - 1) * 10, emin: 0, emax: 6553.5 });

/** The cost of the way back in the plainest form: shorten every way until none gets shorter. */
function plainCosts(heights: Uint16Array, { W, H, emax }: ReachDims, startCell: number): number[] {
  const cells = Array.from({ length: W * H }, (_, cell) => ({ cell, x: cell % W, y: Math.floor(cell / W) }));
  const steps = (a: number, b: number) => Math.max(Math.abs(cells[a]!.x - cells[b]!.x), Math.abs(cells[a]!.y - cells[b]!.y));
  const costs = cells.map(({ cell }) => (steps(cell, startCell) <= 1 ? 0 : Number.POSITIVE_INFINITY));
  for (let changed = true; changed; ) {
    changed = false;
    for (const from of cells) {
      for (const to of cells.filter(({ cell }) => steps(cell, from.cell) === 1)) {
        const run = Math.hypot(from.x - to.x, from.y - to.y) * 10;
        const drop = (heights[from.cell]! - heights[to.cell]!) * (emax / 65535);
        const grade = drop / run;
        if (Math.abs(grade) > 1.19) continue;
        const perMetre = grade >= 0.14 ? 0.002 : grade >= 0.05 ? 0.02 : 0.08;
        const cost = costs[to.cell]! + perMetre * run + 3 * Math.max(0, -drop);
        if (cost < costs[from.cell]! - 1e-6) {
          costs[from.cell] = cost;
          changed = true;
        }
      }
    }
  }
  return costs;
}

it('finds ways back as cheap as the plainest search does', () => {
  const dims = grid(14, 11);
  let seed = 7;
  const heights = Uint16Array.from({ length: 14 * 11 }, (_, cell) => {
    seed = (seed * 48271) % 2147483647;
    return 600 + (cell % 14) * 20 + (seed % 90);
  });
  heights[60] = 5000; // a pinnacle that no step reaches
  const { skin, complete, settled } = computeUserReach(heights, dims, 16, 0.917);
  const costs = plainCosts(heights, dims, 16);
  expect([...skin]).toEqual(costs.map((cost) => (cost === Number.POSITIVE_INFINITY ? 255 : Math.min(254, Math.round(cost / 0.917)))));
  expect({ complete, settled, pinnacle: skin[60] }).toEqual({ complete: true, settled: 14 * 11 - 1, pinnacle: 255 });
});

it('adds up climb, push and the steepest slope in the direction home', () => {
  // A gully between walls, 50 m a step. Seen from the far end the way home glides, climbs 5 m, pushes, coasts, glides.
  const gully = [5000, 5000, 5100, 5135, 5135, 5085, 5400];
  const wall = gully.map(() => 9000);
  const dims = { W: 7, H: 3, wm: 300, hm: 100, emin: 0, emax: 6553.5 };
  const field = computeUserReach(Uint16Array.from([...wall, ...gully, ...wall]), dims, 7, 0.1);
  const inGully = (plane: Uint8Array) => [...plane.slice(9, 14)];
  expect(inGully(field.skin)).toEqual([1, 11, 51, 241, 242]);
  expect(inGully(field.climb)).toEqual([0, 0, 0, 50, 50]);
  expect(inGully(field.push)).toEqual([0, 0, 1, 2, 2]);
  expect(inGully(field.maxslope)).toEqual([8, 8, 8, 15, 32]);
});

it.each([
  [0, 4],
  [2, 6],
  [12, 9],
])('starts from the block around cell %i: %i cells', (startCell, seeds) => {
  const { skin } = computeUserReach(new Uint16Array(25), grid(5, 5), startCell, 0.1);
  expect(skin.filter((cost) => cost === 0)).toHaveLength(seeds);
});

it('stops at the wanted cells and goes on to the whole grid', () => {
  const dims = grid(40, 40);
  const heights = Uint16Array.from({ length: 1600 }, (_, cell) => (cell % 40) * 10 + ((cell * 37) % 11));
  const solver = startUserReach(heights, dims, 41, 5, [45, 45, -1, 1600]);
  while (!stepUserReach(solver, 10));
  expect(quantiseUserReach(solver)).toMatchObject({ complete: false });
  expect(solver.settled).toBeLessThan(200);

  expect(resumeUserReach(solver, [45])).toBe(true);
  expect(solver.done).toBe(true);
  expect(resumeUserReach(solver)).toBe(true);
  while (!stepUserReach(solver, 100));
  expect(quantiseUserReach(solver)).toEqual(computeUserReach(heights, dims, 41));

  releaseUserReach(solver);
  expect(resumeUserReach(solver)).toBe(false);
});

it('runs only on grids of at most 40 m', () => {
  const pitched = (hm: number) => userReachFeasible({ ...grid(257, 257), wm: 256, hm: 256 * hm });
  expect([pitched(40), pitched(40.1)]).toEqual([
    { ok: true, pitchM: 40 },
    { ok: false, pitchM: 40.1 },
  ]);
});

it('finds the cell of a position, edges included', () => {
  const box = [140, 42, 141, 43] as const;
  expect(cellFromLonLat(box, 11, 6, 141, 43)).toBe(10);
  expect(cellFromLonLat(box, 11, 6, 141.0001, 43)).toBeNull();
  expect(cellFromLonLat(box, 11, 6, 140.5, 42)).toBe(60);
  expect(lonLatFromCell(box, 11, 6, 60)).toEqual({ lon: 140.5, lat: 42 });
});
