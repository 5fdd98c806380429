import { expect, test } from 'vitest';
import type { CloudFrame } from '@/conditions/cloudFrame';
import { CLOUDS, type CloudSlot, cloudSlotOpacity, placeClouds } from './cloudSlots';

const cover = (pct: number | null) => Array.from({ length: 8 }, (_, i) => ({ azDeg: 45 * i, lowPct: pct, midPct: pct }));
const frame = (pct: number, more: Partial<CloudFrame> = {}) =>
  ({ lowPct: pct, midPct: pct, highPct: pct, lowBaseM: 900, shroud: 0.5, sectors: cover(pct), ...more }) as CloudFrame;
const opacities = (kind: CloudSlot['kind'], subs: number, at: CloudFrame | null) =>
  Array.from({ length: subs }, (_, sub) => {
    const opacity = cloudSlotOpacity({ kind, sector: 0, sub }, at);
    return opacity === null ? null : Math.round(opacity * 1000) / 1000;
  });

test('the same clouds stand around every peak', () => {
  const clouds = placeClouds(5000);
  expect([clouds.length, clouds.flatMap(({ quads }) => quads).length]).toEqual([CLOUDS, 222]);
  expect(placeClouds(5000)).toEqual(clouds);
});

test('more cover brings more clouds, and denser ones', () => {
  expect(opacities('low', 2, frame(100))).toEqual([0.75, 0.75]);
  expect(opacities('low', 2, frame(30))).toEqual([0.435, 0]);
  expect(opacities('high', 3, frame(100))).toEqual([0.3, 0.3, 0.3]);
  expect(opacities('high', 3, frame(20))).toEqual([0.188, 0, 0]);
  expect(opacities('summit', 3, frame(0))).toEqual([0.17, 0.17, 0.17]);
  expect([opacities('decklow', 1, frame(45)), opacities('decklow', 1, frame(100))]).toEqual([[0], [0.42]]);
});

test('what is not known is not shown', () => {
  expect(opacities('mid', 1, null)).toEqual([null]);
  const noBase = frame(100, { lowBaseM: null });
  expect([opacities('low', 1, noBase), opacities('decklow', 1, noBase), opacities('mid', 1, noBase)]).toEqual([[null], [null], [0.48]]);
  const gap = frame(100, { sectors: [...cover(100).slice(1), ...cover(null).slice(1, 2)] as CloudFrame['sectors'] });
  expect(opacities('decklow', 1, gap)).toEqual([null]);
  const windOnly = frame(100, { sectors: [], lowPct: null, midPct: null, highPct: null, shroud: null });
  expect((['low', 'mid', 'high', 'summit', 'decklow', 'deckmid'] as const).flatMap((kind) => opacities(kind, 1, windOnly))).toEqual(
    Array(6).fill(null),
  );
});
