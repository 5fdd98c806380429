import { expect, it } from 'vitest';
import { shownHeight } from './ScrolledRows';

it.each([
  ['all rows, where they have room', 3, 132, 132],
  ['half a row at the end of a longer list', 4, 132, 110],
  ['half a row more, where it has room', 4, 170, 154],
  ['what there is room for, where that ends within a row', 4, 110, 110],
])('shows %s', (_, rows, most, height) => {
  const ends = Array.from({ length: rows }, (_, i) => 44 * (i + 1));
  expect(shownHeight(ends, most, 22)).toBe(height);
});
