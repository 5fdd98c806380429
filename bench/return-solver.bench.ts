import { type ReachDims, startUserReach, stepUserReach } from '@/terrain/reach/returnSolver';
import { mountain } from './mountain';

/** The whole field of a mountain with gullies, against one plain pass over the same cells and their neighbours. */
export default async function (): Promise<string[]> {
  return [513, 1001].map((side) => {
    const dims: ReachDims = { W: side, H: side, wm: 10_000, hm: 10_000, emin: 300, emax: 1900 };
    const heights = mountain(side);
    const solveMs = fastestMs(() => stepUserReach(startUserReach(heights, dims, side * 20 + 20), side * side));
    const passMs = fastestMs(() => plainPass(heights, side));
    const { planes, ...others } = startUserReach(heights, dims, 0).work!;
    const held = [...Object.values(planes), ...Object.values(others)].flatMap((part) =>
      ArrayBuffer.isView(part) && part !== heights ? part.byteLength : [],
    );
    const heldMb = held.reduce((sum, bytes) => sum + bytes, 0) / 1_048_576;
    return `${side} × ${side} cells: ${(solveMs / 1000).toFixed(3)} s, ${(solveMs / passMs).toFixed(0)} × one plain pass, ${heldMb.toFixed(1)} MB`;
  });
}

function plainPass(heights: Uint16Array, side: number): number {
  let sum = 0;
  for (let cell = side + 1; cell < heights.length - side - 1; cell++) {
    for (let dy = -side; dy <= side; dy += side) {
      for (let dx = -1; dx <= 1; dx++) sum += Math.abs(heights[cell + dy + dx]! - heights[cell]!);
    }
  }
  return sum;
}

function fastestMs(work: () => unknown): number {
  const times = Array.from({ length: 4 }, () => {
    const start = performance.now();
    work();
    return performance.now() - start;
  });
  return Math.min(...times);
}
