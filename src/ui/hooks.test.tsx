import { act, renderHook } from '@testing-library/react';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { langStore, resetCoreStoresForAccountDeletion } from '@/core/stores';
import { useArea, useDanger, useLang, useSelectedArea, useTranscriptAge, useUserAreas } from './hooks';
import { resolveQuality } from './quality';

afterEach(() => {
  resetCoreStoresForAccountDeletion();
  vi.useRealTimers();
});

it('takes no danger level over midnight in Japan as that of the new day', () => {
  vi.useFakeTimers({ now: new Date('2026-12-31T23:59:50+09:00') });
  const { result } = renderHook(() => ({ danger: useDanger('yotei'), age: useTranscriptAge('yotei') }));
  act(() => result.current.danger[1](3));
  act(() => void vi.advanceTimersByTime(30_000));
  expect(result.current.age.danger).toMatchObject({ asOf: '2026-12-31', today: '2027-01-01', stale: true });
});

it('shows another peak once the selected one is removed', () => {
  const { result } = renderHook(() => ({ area: useSelectedArea(), select: useArea()[1], userAreas: useUserAreas() }));
  const [, add, remove] = result.current.userAreas;
  act(() => result.current.select(add('Furano', 142.5, 43.3).id));
  expect(result.current.area.name).toBe('Furano');
  act(() => remove(result.current.area.id));
  expect(result.current.area.id).toBe('yotei');
});

it('follows the language choice', () => {
  const { result } = renderHook(useLang);
  act(() => langStore.set('zh-Hans'));
  expect(result.current).toBe('zh-Hans');
});

describe('resolveQuality', () => {
  const GIB = 1024 ** 3;
  it.each([
    ['the choice of the user', 'thrifty', 8 * GIB, 2024, 'thrifty'],
    ['enough memory', 'auto', 5.5 * GIB, 2017, 'ultra'],
    ['too little memory', 'auto', 4 * GIB, 2024, 'thrifty'],
    ['an old phone of unknown memory', 'auto', null, 2018, 'thrifty'],
    ['a newer phone of unknown memory', 'auto', null, 2019, 'ultra'],
    ['a phone that tells nothing', 'auto', null, null, 'ultra'],
  ] as const)('goes by %s', (_, choice, totalMemoryBytes, yearClass, expected) => {
    expect(resolveQuality(choice, { totalMemoryBytes, yearClass })).toBe(expected);
  });
});
