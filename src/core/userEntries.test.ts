import { afterEach, expect, it, vi } from 'vitest';
import { dangerAsOfStore, dangerStore, resetCoreStoresForAccountDeletion, userAreasStore } from './stores';
import { addPeak, enterDanger, removePeak } from './userEntries';

afterEach(() => {
  resetCoreStoresForAccountDeletion();
  vi.useRealTimers();
});

it('stamps a danger level with the day in Japan before it shows, and forgets the day with the level', () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 14, 15, 30) });
  const seen: unknown[] = [];
  const stop = dangerStore.subscribe(() => seen.push([dangerStore.get('yotei'), dangerAsOfStore.get('yotei')]));
  enterDanger('yotei', 3);
  enterDanger('yotei', 0);
  stop();
  expect(seen).toEqual([
    [3, '2026-01-15'],
    [0, null],
  ]);
});

it('adds a peak at one place only once', () => {
  const { id } = addPeak('Furano', 142.5, 43.3);
  expect(addPeak('Somewhere else', 142.50001, 43.3).id).toBe(id);
  expect(userAreasStore.get().map(({ name }) => name)).toEqual(['Furano']);
  removePeak(id);
  expect(userAreasStore.get()).toEqual([]);
});
