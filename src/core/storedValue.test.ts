import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import { beginAccountDeletionBarrier, cancelAccountDeletionBarrier } from './account/accountData';
import { resetStoredValuesForAccountDeletion, storedValue } from './storedValue';

const KEY = 'test.setting';
const setting = storedValue(
  KEY,
  true,
  (text) => ({ '1': true, '0': false })[text] ?? null,
  (on) => (on ? '1' : '0'),
);

beforeEach(async () => {
  await keyValue.remove(KEY);
  resetStoredValuesForAccountDeletion();
});
afterEach(cancelAccountDeletionBarrier);

it.each([
  ['0', false],
  ['1', true],
  ['', true],
  ['true', true],
])('reads a stored %j', async (stored, on) => {
  await keyValue.set(KEY, stored);
  await setting.load();
  expect(setting.get()).toBe(on);
});

it('stores a choice, tells of a change, and keeps it when the write fails', async () => {
  const listener = vi.fn();
  const unsubscribe = setting.subscribe(listener);
  setting.set(true);
  expect(listener).not.toHaveBeenCalled();
  setting.set(false);
  expect(await keyValue.get(KEY)).toBe('0');
  failOnce('keyValue.set');
  setting.set(true);
  expect(setting.get()).toBe(true);
  expect(listener).toHaveBeenCalledTimes(2);
  unsubscribe();
});

it('keeps a choice that was made while the stored one was read', async () => {
  await keyValue.set(KEY, '0');
  const reading = setting.load();
  setting.set(true);
  await reading;
  expect([setting.get(), await keyValue.get(KEY)]).toEqual([true, '1']);
});

it('reads again after a failure, and after the account is gone', async () => {
  await keyValue.set(KEY, '0');
  failOnce('keyValue.get');
  await setting.load();
  expect(setting.get()).toBe(true);
  await setting.load();
  expect(setting.get()).toBe(false);
  resetStoredValuesForAccountDeletion();
  expect(setting.get()).toBe(true);
});

it('changes nothing while the account is being deleted', async () => {
  await keyValue.set(KEY, '0');
  beginAccountDeletionBarrier();
  setting.set(false);
  await setting.load();
  expect(setting.get()).toBe(true);
});
