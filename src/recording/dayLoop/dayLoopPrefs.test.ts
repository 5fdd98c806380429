import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { beginAccountDeletionBarrier, cancelAccountDeletionBarrier } from '@/core/account/accountData';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import {
  hydrateDayLoopPrefs,
  isDayLoopEnabled,
  resetDayLoopPrefsForAccountDeletion,
  setDayLoopEnabled,
  subscribeDayLoop,
} from './dayLoopPrefs';

const KEY = 'kelvaron.dayLoop.auto.v1';

beforeEach(async () => {
  await keyValue.remove(KEY);
  resetDayLoopPrefsForAccountDeletion();
});
afterEach(cancelAccountDeletionBarrier);

it.each([
  ['0', false],
  ['1', true],
  ['', true],
  ['true', true],
])('reads a stored %j', async (stored, on) => {
  await keyValue.set(KEY, stored);
  await hydrateDayLoopPrefs();
  expect(isDayLoopEnabled()).toBe(on);
});

it('stores the choice, tells its listeners, and keeps it when the write fails', async () => {
  const listener = vi.fn();
  const unsubscribe = subscribeDayLoop(listener);
  setDayLoopEnabled(true);
  expect(listener).not.toHaveBeenCalled();
  setDayLoopEnabled(false);
  expect(await keyValue.get(KEY)).toBe('0');
  failOnce('keyValue.set');
  setDayLoopEnabled(true);
  expect(isDayLoopEnabled()).toBe(true);
  expect(listener).toHaveBeenCalledTimes(2);
  unsubscribe();
});

it('changes nothing while the account is being deleted', async () => {
  await keyValue.set(KEY, '0');
  beginAccountDeletionBarrier();
  setDayLoopEnabled(false);
  await hydrateDayLoopPrefs();
  expect(isDayLoopEnabled()).toBe(true);
});
