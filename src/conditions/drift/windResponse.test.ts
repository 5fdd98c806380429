import { expect, test } from 'vitest';
import { heightGrid } from '../../../sandbox/land/height';
import { driftGridFromElevations } from './driftGrid';
import { plainBalance } from './plainResponse';
import { createWindResponseJob, terrainWindResponse, terrainWindResponseAsync, type WindResponse } from './windResponse';

const NORTH = 0;
const EAST = 4;
const SOUTH = 8;
const WEST = 12;

/** Ground whose height is a function of the metres east and south of its north-west corner. */
function ground(heightM: (x: number, y: number) => number, W: number, H: number, dx = 20, dy = dx, step = 2) {
  const z = Float32Array.from({ length: W * H }, (_, i) => heightM((i % W) * dx, Math.floor(i / W) * dy));
  return driftGridFromElevations(z, W, H, dx, dy, step);
}

/** What each cell gains or loses in one wind, in parts of its own snow. */
function balanceOf({ r, rScale, nx, ny }: WindResponse, direction: number, strong = 0): number[] {
  const plane = direction * 2 + strong;
  return Array.from(r.subarray(plane * nx * ny, (plane + 1) * nx * ny), (value) => value * rScale);
}

test('agrees with the plainest form on rough ground, for every wind', () => {
  let seed = 5;
  const rough = () => {
    seed = (seed * 48271) % 2147483647;
    return (seed % 1000) / 25;
  };
  for (const [W, H, dx, dy, step] of [
    [70, 53, 22, 26, 2],
    [64, 41, 30, 30, 4],
    [21, 23, 260, 250, 2],
  ] as const) {
    const grid = ground((x, y) => 500 + 300 * Math.sin(x / 260) * Math.cos(y / 310) + x / 9 + rough(), W, H, dx, dy, step);
    const response = terrainWindResponse(grid);
    expect(response.holds).toContain(0);
    for (let direction = 0; direction < 16; direction++) {
      for (const strong of [0, 1]) {
        const expected = plainBalance({ ...grid, z: (x, y) => grid.z[y * W + x]! }, direction * 22.5, strong === 1);
        const found = balanceOf(response, direction, strong);
        const furthest = Math.max(...found.map((value, c) => Math.abs(value - expected[c]!)));
        expect(furthest, `${W} × ${H}, wind ${direction}, ${strong}`).toBeLessThan(1.01 / 2048);
      }
    }
  }
});

test('a west wind carries snow over a ridge, and drops it behind at the known rate', () => {
  const crestM = 2000;
  const ridge = ground((x) => Math.max(0, 400 - Math.abs(x - crestM)) * Math.tan((25 * Math.PI) / 180), 201, 61);
  const response = terrainWindResponse(ridge);
  const inMiddleRow = (balance: number[]) => balance.slice(15 * 101, 16 * 101);
  /** At so many metres east of the crest. */
  const at = (row: number[], metres: number) => row[(crestM + metres) / 40]!;
  const normal = inMiddleRow(balanceOf(response, WEST));
  const strong = inMiddleRow(balanceOf(response, WEST, 1));
  for (const row of [normal, strong]) {
    for (const metres of [-320, -200, -80, -40]) expect(at(row, metres), `${metres} m`).toBeLessThan(-0.4);
    for (const metres of [80, 120, 160, 200]) expect(at(row, metres), `${metres} m`).toBeGreaterThan(0.2);
  }
  // In the eddy behind a sharp crest snow settles within 60 m; strong wind carries it on for 200 m.
  expect(at(normal, 160) / at(normal, 120)).toBeCloseTo(Math.exp(-40 / 60), 2);
  expect(at(normal, 280) / at(normal, 240)).toBeCloseTo(Math.exp(-40 / 60), 2);
  expect(at(strong, 280) / at(strong, 240)).toBeCloseTo(Math.exp(-40 / 200), 2);
  const fromEast = inMiddleRow(balanceOf(response, EAST)).reverse();
  expect(Math.max(...fromEast.map((value, i) => Math.abs(value - normal[i]!)))).toBeLessThan(0.002);
});

test('a cone answers every wind in the same way, turned with it', () => {
  const side = 71;
  const cone = ground((x, y) => 800 - 0.5 * Math.hypot(x - 1400, y - 1400), 2 * side - 1, 2 * side - 1);
  const response = terrainWindResponse(cone);
  const at = (x: number, y: number) => y * side + x;
  expect([response.slopeDeg[at(50, 35)], response.aspectDeg[at(50, 35)], response.aspectDeg[at(20, 20)]]).toEqual([27, 90, 315]);

  for (const strong of [0, 1]) {
    const north = balanceOf(response, NORTH, strong);
    expect(north[at(35, 32)]).toBeLessThan(-0.2);
    expect(north[at(35, 40)]).toBeGreaterThan(0.2);
    expect(north.reduce((sum, value) => sum + value, 0) / north.length).toBeCloseTo(0, 3);
    /** Where a cell comes to lie when the cone is turned clockwise with the wind. */
    const turns: [number, (x: number, y: number) => number][] = [
      [EAST, (x, y) => at(side - 1 - y, x)],
      [SOUTH, (x, y) => at(side - 1 - x, side - 1 - y)],
      [WEST, (x, y) => at(y, side - 1 - x)],
    ];
    for (const [direction, turned] of turns) {
      const balance = balanceOf(response, direction, strong);
      const furthest = north.map((value, c) => Math.abs(value - balance[turned(c % side, Math.floor(c / side))]!));
      expect(Math.max(...furthest), `wind ${direction}, ${strong}`).toBeLessThan(0.002);
    }
  }
});

test('on a mountain the lee side gains and the windward side loses', () => {
  const posts = 161;
  const yotei = driftGridFromElevations(heightGrid([140.76, 42.783, 140.853, 42.851], posts, posts), posts, posts, 47, 47);
  const response = terrainWindResponse(yotei);
  const balance = balanceOf(response, WEST);
  const meanOf = (aspectDeg: number) => {
    const facing = balance.filter((_, c) => response.slopeDeg[c]! > 15 && Math.abs(response.aspectDeg[c]! - aspectDeg) < 45);
    return facing.reduce((sum, value) => sum + value, 0) / facing.length;
  };
  expect(meanOf(270)).toBeLessThan(-0.1);
  expect(meanOf(90)).toBeGreaterThan(0.1);
});

test('flat ground keeps its snow, and low relief has one band', () => {
  const { r, bandsM, band, aspectDeg } = terrainWindResponse(ground(() => 300, 30, 30));
  expect([r.some(Boolean), [...bandsM], band.some(Boolean), aspectDeg.some(Boolean)]).toEqual([false, [300], false, false]);
});

test('the work goes in slices, and can be dropped or taken up between them', async () => {
  const grid = ground((x) => x / 3, 40, 40);
  let clock = 0;
  const job = createWindResponseJob(grid, { now: () => clock++ });
  expect(() => job.result).toThrow('windDrift: response not finished');
  const progress = [job.progress];
  while (!job.step(200)) progress.push(job.progress);
  expect(progress.length).toBeGreaterThan(5);
  expect(progress).toEqual([...progress].sort((a, b) => a - b));
  expect([job.done, job.step(0), job.progress]).toEqual([true, true, 1]);
  expect(job.result).toEqual(terrainWindResponse(grid));

  const signal = { aborted: false };
  const heard: number[] = [];
  const aborted = terrainWindResponseAsync(grid, {
    sliceMs: 0,
    signal,
    onProgress(value) {
      heard.push(value);
      signal.aborted = heard.length === 3;
    },
  });
  expect(await aborted).toBeNull();
  expect(heard).toHaveLength(3);
  expect(await terrainWindResponseAsync(grid)).toEqual(job.result);
});
