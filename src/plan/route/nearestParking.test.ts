import { expect, test } from 'vitest';
import { nearestParking } from './nearestParking';

test('the nearest car parks, equally far ones in their order', () => {
  const spots = [43.2, 43.1, 43.05, 42.9, 43.3].map((lat, i) => ({ name: String(i), lat, lon: 142 }));
  expect(nearestParking([142, 43], spots).map(({ name, km }) => `${name} ${km}`)).toEqual(['2 5.6', '1 11.1', '3 11.1', '0 22.2']);
  expect(nearestParking([142, 43], spots, 1)).toHaveLength(1);
});
