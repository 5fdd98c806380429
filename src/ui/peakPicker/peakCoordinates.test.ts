import { expect, it } from 'vitest';
import { isInHokkaido, readDegrees } from './peakCoordinates';

it.each([
  ['43.66', 43.66],
  ['  43.66°N ', 43.66],
  ['.5', 0.5],
  ['-43.', -43],
  ['４３．６６', 43.66],
  ['43,66', null],
  ['43 39 51', null],
  ['1e2', null],
  ['N43.66', null],
  ['', null],
])('reads "%s" as %s', (text, degrees) => {
  expect(readDegrees(text)).toBe(degrees);
});

it('accepts peaks up to the bounds themselves', () => {
  expect([isInHokkaido(146, 45.6), isInHokkaido(139.3, 41.3), isInHokkaido(146, 45.61), isInHokkaido(139.29, 43)]).toEqual([
    true,
    true,
    false,
    false,
  ]);
});
