import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { beginAccountDataOperation, beginAccountDeletionBarrier, finishAccountDeletionBarrier } from '@/core/account/accountData';
import { keyValue } from '@/platform/keyValue';
import { httpReply } from '../../../sandbox/askDirectly';
import { bookingShelf, refreshRequests } from './bookingShelf';

const request = vi.hoisted(() => vi.fn());
vi.mock('@/platform/http', () => ({ request }));

const KEY = 'kelvaron.bookings.v2:https://kelvaron.example';
const NOW = Date.parse('2026-01-12T10:00+09:00');
const key = (n: number) => ({ id: `ES-${n}`, k: 'k'.repeat(32) });
const RECEIVED = { state: 'received', event: null } as const;
const add = (n: number, origin: 'app' | 'import' = 'app') => bookingShelf.add(beginAccountDataOperation(), key(n), RECEIVED, origin);
const shown = () => bookingShelf.get().map(({ id }) => id);
const store = (items: unknown) => keyValue.set(KEY, JSON.stringify({ v: 1, items }));

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: NOW });
  await keyValue.remove(KEY);
  await bookingShelf.load();
});
afterEach(() => vi.useRealTimers());

test('the phone keeps the fifty newest requests, each once', async () => {
  for (let n = 0; n < 49; n++) {
    vi.setSystemTime(NOW + n);
    await add(n);
  }
  vi.setSystemTime(NOW + 50);
  await Promise.all([add(49), add(50)]);
  expect(shown()).toHaveLength(50);
  expect(shown()).not.toContain('ES-0');
  vi.setSystemTime(NOW + 99);
  await add(7, 'import');
  expect(bookingShelf.get().find(({ id }) => id === 'ES-7')).toMatchObject({ addedAt: NOW + 7, origin: 'app', lastCheckedAt: NOW + 99 });
  expect(shown()[0]).toBe('ES-50');
});

test('damage costs no more than what is damaged', async () => {
  await store([{ ...key(1), addedAt: 5, lastState: 'lost', title: null }, { ...key(2), k: 'short' }, null, { ...key(1), addedAt: 9 }]);
  await bookingShelf.load();
  expect(bookingShelf.get()).toEqual([
    expect.objectContaining({ id: 'ES-1', addedAt: 9, lastState: null, title: { ja: '', en: '', zh: '' } }),
  ]);
  await keyValue.set(KEY, '{"v":1');
  await add(3);
  expect(shown()).toEqual(['ES-3']);
  expect(JSON.parse((await keyValue.get(`kelvaron.unreadable.v1:${KEY}`)) ?? '')).toEqual([{ ...key(2), k: 'short' }, null, '{"v":1']);
});

test('what earlier builds kept of a guest is gone once it has been read', async () => {
  await store([{ ...key(1), addedAt: 5, lastState: 'received', reply: { signup: { name: 'Aki' } } }]);
  await bookingShelf.load();
  expect(shown()).toEqual(['ES-1']);
  expect(await keyValue.get(KEY)).not.toContain('Aki');
});

test('a request that was sent before a wipe does not land in the next account', async () => {
  const token = beginAccountDataOperation();
  beginAccountDeletionBarrier();
  finishAccountDeletionBarrier();
  await expect(bookingShelf.add(token, key(1), RECEIVED, 'app')).rejects.toThrow();
  expect(await keyValue.get(KEY)).toBeNull();
});

test('requests without an answer do not hold up the others, and decided ones are left alone', async () => {
  const items = Array.from({ length: 7 }, (_, n) => ({ ...key(n), addedAt: n, lastState: n === 6 ? 'withdrawn' : 'received' }));
  await store(items);
  request.mockImplementation(async (url: string) => {
    const id = new URL(url).searchParams.get('id');
    if (id !== 'ES-0') throw new Error('no signal');
    return httpReply({ body: JSON.stringify({ signup: { id, state: 'confirmed' } }) });
  });
  const askedIn = async (wait: number) => {
    vi.setSystemTime(Date.now() + wait);
    request.mockClear();
    await refreshRequests();
    return request.mock.calls.map(([url]) => new URL(url).searchParams.get('id')?.slice(3)).join('');
  };
  expect(await askedIn(0)).toBe('54321');
  expect(await askedIn(10_000)).toBe('0');
  expect(bookingShelf.get().at(-1)).toMatchObject({ id: 'ES-0', lastState: 'confirmed' });
  expect(await askedIn(25_000)).toBe('54321');
  expect(await askedIn(0)).toBe('');
});
