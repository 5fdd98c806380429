import { beforeEach, expect, it, vi } from 'vitest';
import { keyValue } from '@/platform/keyValue';
import { beginAccountDeletionBarrier, finishAccountDeletionBarrier } from './account/accountData';
import { forgetUnreadableForAccountDeletion, readStoredList, readStoredRecord, unreadableNews, writeStored } from './storedData';
import { resetStoredValuesForAccountDeletion } from './storedValue';

const KEY = 'kelvaron.names.v1';
const ASIDE = `kelvaron.unreadable.v1:${KEY}`;

const isName = (value: unknown): value is string => typeof value === 'string' && value !== '';
const readNames = async () => readStoredList(KEY, await keyValue.get(KEY), (entry) => (isName(entry) ? entry : null));
const aside = async () => JSON.parse((await keyValue.get(ASIDE)) ?? '[]');
const settled = () => vi.waitFor(async () => expect(await aside()).not.toEqual([]));

beforeEach(async () => {
  await keyValue.removeMany(await keyValue.keys());
  forgetUnreadableForAccountDeletion();
  resetStoredValuesForAccountDeletion();
});

it('keeps what it cannot read beside the rest, and tells of it once', async () => {
  await keyValue.set(KEY, '["Aki",null,{"name":"Ken"}]');
  expect(await readNames()).toEqual(['Aki']);
  await settled();
  expect([await aside(), unreadableNews.get()]).toEqual([[null, { name: 'Ken' }], true]);

  // Found again at each start until the list is written.
  unreadableNews.set(false);
  await readNames();
  await writeStored(KEY, '["Aki","Yui"]');
  expect([await readNames(), (await aside()).length, unreadableNews.get()]).toEqual([['Aki', 'Yui'], 2, false]);

  for (const damaged of ['["Aki","Yu', '{"0":"Aki"}']) {
    await keyValue.set(KEY, damaged);
    expect(await readNames()).toEqual([]);
    await writeStored(KEY, '[]');
  }
  expect([await aside(), unreadableNews.get()]).toEqual([[null, { name: 'Ken' }, '["Aki","Yu', { 0: 'Aki' }], true]);
});

it('reads the entries of an object one by one', async () => {
  const read = (text: string | null) => readStoredRecord(KEY, text, isName);
  expect([read(null), read('{"a":"Aki","b":7}'), read('["Aki"]'), read('null')]).toEqual([{}, { a: 'Aki' }, {}, {}]);
  await settled();
});

it('overwrites nothing while a full phone has no room for it', async () => {
  const damaged = '["Aki",7]';
  await keyValue.set(KEY, damaged);
  const set = vi.spyOn(keyValue, 'set').mockRejectedValue(new Error('full'));
  expect(await readNames()).toEqual(['Aki']);
  await expect(writeStored(KEY, '["Aki"]')).rejects.toThrow('full');
  expect([await keyValue.get(KEY), await aside()]).toEqual([damaged, []]);
  set.mockRestore();
  await writeStored(KEY, '["Aki"]');
  expect([await keyValue.get(KEY), await aside()]).toEqual(['["Aki"]', [7]]);
});

it('brings nothing of a wiped account into the next one', async () => {
  readStoredList(KEY, '[7]', () => null);
  const write = writeStored(KEY, '["Aki"]');
  beginAccountDeletionBarrier();
  await expect(write).rejects.toThrow('the account is being deleted');
  forgetUnreadableForAccountDeletion();
  await keyValue.removeMany(await keyValue.keys());
  finishAccountDeletionBarrier();
  await writeStored(KEY, '["Yui"]');
  expect([await keyValue.keys(), unreadableNews.get()]).toEqual([[KEY], false]);
});
