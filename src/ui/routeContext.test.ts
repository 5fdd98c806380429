import { expect, it } from 'vitest';
import { readMapRouteContext, resolveMapRouteIndex } from './routeContext';

const CONTEXT = { areaId: 'yotei', routeIndex: 1, routeName: 'B', contextId: 1_700_000_000_000 };

it('reads a route from navigation parameters, and nothing from those without a whole one for the peak', () => {
  expect(readMapRouteContext(CONTEXT, 'yotei')).toMatchObject(CONTEXT);
  const broken = [{ routeIndex: undefined }, { routeName: undefined }, { routeName: ' ' }, { areaId: 'rishiri' }];
  for (const fault of broken) expect(readMapRouteContext({ ...CONTEXT, ...fault }, 'yotei'), JSON.stringify(fault)).toBeNull();
  expect(readMapRouteContext(undefined, 'yotei')).toBeNull();
});

it.each([
  ['ABC', 1, 'B', 1],
  ['ABC', 0, 'C', 2],
  ['ABC', 5, 'B', 1],
  ['ABB', 1, 'B', 1],
  ['ABB', 0, 'B', null],
  ['ABC', 0, 'D', null],
])('finds among the runs %s the route %i "%s" at %s', (names, routeIndex, routeName, index) => {
  const runs = [...names].map((name) => ({ name }));
  expect(resolveMapRouteIndex({ routeIndex, routeName }, runs)).toBe(index);
});
