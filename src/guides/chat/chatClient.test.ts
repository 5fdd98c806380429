import { expect, it, vi } from 'vitest';
import type { HttpOptions } from '@/platform/contract';
import { askDirectly, httpReply } from '../../../sandbox/askDirectly';
import { html, json, type Reply } from '../../../sandbox/reply';
import { listChatThreads, loadChatMessages, mergeMessages, sendChatMessage } from './chatClient';

const request = vi.hoisted(() => vi.fn());
vi.mock('@/platform/http', () => ({ request }));

/** The chat service answers like this. */
const answerWith = (answer: Reply | Error) =>
  request.mockImplementation(async (url: string, options: HttpOptions) => {
    if (!url.includes('/api/chat/')) return askDirectly(url, options);
    if (answer instanceof Error) throw answer;
    return httpReply(answer);
  });

it.each<[string, Reply | Error, string]>([
  ['no signal', new Error('Network request failed'), 'network'],
  ['a token that is refused twice', json({}, 401), 'auth'],
  ['an anonymous account', json({}, 403), 'account'],
  ['a chat that is switched off', json({ available: false }, 503), 'off'],
  ['a service that is down', html('down', 503), 'unavailable'],
  ['a newer wording', json({ version: 'tr-2' }, 409), 'stale'],
  ['another conflict', json({ version: '' }, 409), 'unavailable'],
  ['too many requests', json({}, 429), 'rate'],
  ['a page instead of a list', html('<p>Kelvaron'), 'unavailable'],
  ['an answer without its list', json({ translate: null }), 'unavailable'],
])('names the failure by %s', async (_, answer, kind) => {
  answerWith(answer);
  await expect(listChatThreads('en')).rejects.toMatchObject({ kind });
});

it('leaves out a conversation or a message that it cannot read', async () => {
  answerWith(json({ threads: [{ id: 'a' }, null, { id: {} }, { id: 'b', withName: 7 }] }));
  expect((await listChatThreads('en')).threads).toMatchObject([{ id: 'a' }, { id: 'b', withName: '' }]);
  answerWith(json({ messages: [{ id: 'm' }, { id: 'n', at: 1, original: 'OK' }], thread: [] }));
  expect(await loadChatMessages('en', 'a')).toMatchObject({ messages: [{ id: 'n' }], thread: null });
});

it('asks for at most thirty messages again, and sends no more than a message holds', async () => {
  answerWith(json({ messages: [], thread: { id: 't' }, message: { id: 'm', at: 1, original: '' } }));
  await loadChatMessages('en', 't&1', 5, Array(40).fill('m'));
  const address = new URL(request.mock.lastCall![0]);
  expect([address.searchParams.get('thread'), address.searchParams.get('after')]).toEqual(['t&1', '5']);
  expect(address.searchParams.get('refresh')?.split(',')).toHaveLength(30);
  await sendChatMessage('en', 't', 'x'.repeat(2500), 'ref');
  expect(JSON.parse(request.mock.lastCall![1].body).body).toHaveLength(2000);
});

it('keeps each message once, as it came last, in the order of time and id', () => {
  const of = (id: string, at: number, translation = 'done') => ({ id, at, translation }) as Parameters<typeof mergeMessages>[0][number];
  const merged = mergeMessages([of('k9', 2, 'pending'), of('a', 3)], [of('k10', 2), of('k9', 2)]);
  expect(merged.map(({ id, translation }) => `${id} ${translation}`)).toEqual(['k10 done', 'k9 done', 'a done']);
});
