import { expect, it } from 'vitest';
import type { MapPlace } from '@/platform/mapContract';
import { coversSomebody } from './cover';

/** A map of 360 by 300 dp with a panel over its top left. */
const GROUND = { bounds: [140, 42, 140.36, 42.3] as const, size: { width: 360, height: 300 } };
const PANEL = { left: 16, top: 76, right: 220, bottom: 126 };
const at = (x: number, y: number): MapPlace => [140 + x / 1000, 42.3 - y / 1000];

it.each([
  ['the own dot below it', at(180, 140), [], false],
  ['the own dot behind it', at(180, 130), [], true],
  ['a companion below it, whose name reaches up to it', null, [at(180, 140)], true],
  ['companions beside and far below it', at(180, 150), [at(300, 100), at(100, 200)], false],
  ['nobody', null, [], false],
])('%s', (_, own, members, covered) => {
  expect(coversSomebody(PANEL, GROUND, own, members)).toBe(covered);
});
