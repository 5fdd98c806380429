import { clamp } from '@/core/numbers';

/** The height between the four posts around a place of a square grid; beyond its rim that of the rim. */
export function heightBetween(heights: Float32Array, posts: number, column: number, row: number): number {
  const x = clamp(column, 0, posts - 1.001);
  const y = clamp(row, 0, posts - 1.001);
  const at = Math.floor(y) * posts + Math.floor(x);
  const [u, v] = [x % 1, y % 1];
  const north = heights[at]! * (1 - u) + heights[at + 1]! * u;
  const south = heights[at + posts]! * (1 - u) + heights[at + posts + 1]! * u;
  return north * (1 - v) + south * v;
}
