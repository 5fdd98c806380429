import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { phone } from '@/platform/phone.web';
import { activityNavigation } from '@/ui/appNavigation';
import { httpReply } from '../../../sandbox/askDirectly';
import { parseActivityLink, useActivityLinks } from './activityLinks';
import { bookingShelf } from './bookingShelf';

const request = vi.hoisted(() => vi.fn());
vi.mock('@/platform/http', () => ({ request }));

const ORIGIN = 'https://kelvaron.example';
const REQUEST = { id: 'ES-1', k: 'k'.repeat(32) };
const STATUS = `${ORIGIN}/guides/signups/ES-1/?k=${REQUEST.k}`;
const EVENT = `${ORIGIN}/ja/guides/mori/events/yotei-first`;
const wrapped = (url: string) => `${ORIGIN}/open/activity/#url=${encodeURIComponent(url)}`;

test.each([
  [STATUS, { mode: 'import', request: REQUEST }],
  [wrapped(STATUS), { mode: 'import', request: REQUEST }],
  [` ${EVENT}/?from=mail `, { mode: 'detail', eventId: 'yotei-first' }],
  [wrapped(EVENT), { mode: 'detail', eventId: 'yotei-first' }],
  [`${EVENT}#top`, null],
  [wrapped(wrapped(EVENT)), null],
  [`${wrapped(EVENT)}&a=b`, null],
  [`${ORIGIN}/open/activity/#url=%`, null],
  [wrapped(EVENT).replace('https', 'http'), null],
  [EVENT.replace('kelvaron', 'other'), null],
  [wrapped(EVENT.replace('kelvaron', 'other')), null],
  [`${ORIGIN}/guides/${'g'.repeat(61)}/events/e`, null],
  [`${ORIGIN}/guides/g/events/${'e'.repeat(41)}`, null],
  [EVENT + ' '.repeat(4097), null],
])('%s leads to %j', (url, link) => {
  expect(parseActivityLink(url, [ORIGIN])).toEqual(link);
});

let ready = true;
const navigate = vi.fn();
beforeEach(() => {
  ready = true;
  navigate.mockReset();
  vi.spyOn(activityNavigation, 'isReady').mockImplementation(() => ready);
  vi.spyOn(activityNavigation, 'navigate').mockImplementation(navigate);
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const opened = () => navigate.mock.calls.map(([, { mode, eventId, signupId }]) => [mode, eventId ?? signupId]);
const arrive = (url: string) => act(async () => phone.openUrl(url));
const found = httpReply({ body: JSON.stringify({ signup: { id: 'ES-1', state: 'confirmed' } }) });

test('of the links that come before there is a screen, the last one opens', async () => {
  ready = false;
  const { result } = renderHook(useActivityLinks);
  await arrive(STATUS);
  await arrive(EVENT);
  ready = true;
  await act(async () => result.current.open());
  await act(async () => result.current.open());
  expect(opened()).toEqual([['detail', 'yotei-first']]);
  expect(request).not.toHaveBeenCalled();
});

test('a request is fetched and kept before it is shown, unless the user has turned elsewhere', async () => {
  const { result } = renderHook(useActivityLinks);
  let answer = (_reply: typeof found) => {};
  for (const turnAway of [() => act(async () => result.current.cancel()), () => arrive(EVENT)]) {
    request.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    await arrive(STATUS);
    expect(result.current.opening).toBe(true);
    await turnAway();
    expect(result.current.opening).toBe(false);
    await act(async () => answer(found));
  }
  expect(bookingShelf.get()).toEqual([]);
  expect(opened()).toEqual([['detail', 'yotei-first']]);

  request.mockResolvedValue(found);
  await arrive(STATUS);
  await vi.waitFor(() => expect(opened().at(-1)).toEqual(['status', 'ES-1']));
  expect(bookingShelf.get()).toMatchObject([{ id: 'ES-1', origin: 'import' }]);

  request.mockRejectedValue(new Error('no signal'));
  await arrive(STATUS);
  await vi.waitFor(() => expect(opened()).toHaveLength(3));
});
