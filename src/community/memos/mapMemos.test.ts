import { expect, it } from 'vitest';
import { memoCoordinate, memoGpsCoordinate, nearestMapMemo, readMapMemoContext } from './mapMemos';

it('accepts places on the map only', () => {
  expect(memoCoordinate({ lat: -85, lon: 180, id: 'a' })).toEqual({ lat: -85, lon: 180 });
  expect([{ lat: 85.5, lon: 0 }, { lat: '43', lon: 0 }, { lat: Number.NaN, lon: 0 }, null].map(memoCoordinate)).toEqual([
    null,
    null,
    null,
    null,
  ]);
});

it('finds the memo within 24 pixels of a tap, about 84 m at zoom 15', () => {
  const tap = { lat: 43, lon: 142 };
  const north = (id: string, metres: number) => ({ id, lat: 43 + metres / 111_320, lon: 142 });
  const idAt = (zoom: number, ...memos: { id: string; lat: number; lon: number }[]) => nearestMapMemo(memos, tap, zoom)?.id;
  expect(idAt(15, north('far', 90))).toBeUndefined();
  expect(idAt(15, north('far', 80), north('near', 20), north('between', 50))).toBe('near');
  expect(idAt(15, north('first', 50), north('second', 50))).toBe('second');
  expect(idAt(-3, north('far', 2_000_000))).toBe('far');
});

it('takes a fresh and close position for the place of a memo', () => {
  const place = { lat: 43, lon: 142 };
  const at = (ageS: number, accuracyM: number, source: 'live' | 'cached' = 'live') =>
    memoGpsCoordinate({ ...place, accuracyM, timestampMs: 100_000 - 1000 * ageS, source }, 100_000);
  expect([at(59, 100), at(-30, 0)]).toEqual([place, place]);
  expect([at(61, 5), at(-31, 5), at(0, 101), at(0, 5, 'cached'), memoGpsCoordinate(null, 0)]).toEqual([null, null, null, null, null]);
});

it('reads the memo that another screen hands over', () => {
  const fieldMemo = { id: 'a', areaId: 'yotei', lat: 43, lon: 142 };
  expect(readMapMemoContext({ fieldMemo, contextId: 5, from: 'FieldMemos' })).toEqual({ ...fieldMemo, contextId: 5 });
  expect(readMapMemoContext({ contextId: 5 })).toBeNull();
  expect(readMapMemoContext({ fieldMemo: { ...fieldMemo, lat: 86 }, contextId: 5 })).toBeNull();
});
