import { beforeEach, expect, it, vi } from 'vitest';
import * as chatClient from './chatClient';
import { ChatFailure, type ChatMessage, type ChatThread, type TranslationConsent } from './chatClient';
import { ChatFlow } from './chatFlow';

const THREAD = { id: 't1', withName: 'Mori', status: 'open' } as ChatThread;
const CONSENT: TranslationConsent = { on: false, asked: false, available: true, version: 'tr-1' };
const message = (id: string, at: number, more: Partial<ChatMessage> = {}) =>
  ({ id, at, original: id, translated: '', translation: 'done', mine: false, ...more }) as ChatMessage;

const service = {
  ...chatClient,
  listChatThreads: vi.fn<typeof chatClient.listChatThreads>(),
  loadChatMessages: vi.fn<typeof chatClient.loadChatMessages>(),
  sendChatMessage: vi.fn<typeof chatClient.sendChatMessage>(),
  openChatThread: vi.fn<typeof chatClient.openChatThread>(),
  answerChatTranslate: vi.fn<typeof chatClient.answerChatTranslate>(),
};

let flow: ChatFlow;
const view = () => flow.view.get();
const shown = () => view().messages.map(({ id }) => id);
const replies = (...messages: ChatMessage[]) =>
  service.loadChatMessages.mockResolvedValueOnce({ messages, thread: THREAD, translate: CONSENT });

beforeEach(async () => {
  vi.resetAllMocks();
  service.listChatThreads.mockResolvedValue({ threads: [THREAD], translate: CONSENT });
  flow = new ChatFlow('en', service);
  await flow.loadThreads();
  flow.open('t1');
});

it('still shows what the guide wrote just before the own message', async () => {
  replies(message('hello', 100));
  await flow.loadMessages();
  flow.write(' me too ');
  service.sendChatMessage.mockResolvedValueOnce(message('mine', 300, { mine: true, translation: 'pending' }));
  await flow.send();
  expect([shown(), view().text]).toEqual([['hello', 'mine'], '']);

  replies(message('from the guide', 200), message('mine', 300, { mine: true }));
  await flow.loadMessages();
  expect(service.loadChatMessages).toHaveBeenLastCalledWith('en', 't1', 100, ['mine']);
  expect(shown()).toEqual(['hello', 'from the guide', 'mine']);
});

it('sends the same words again under their reference until an answer comes, and as a new message after it', async () => {
  const refs = () => service.sendChatMessage.mock.calls.map(([, , , ref]) => ref);
  service.sendChatMessage.mockRejectedValueOnce(new ChatFailure('network', 'en')).mockResolvedValue(message('ok', 1));
  flow.write('OK');
  await flow.send();
  expect(view()).toMatchObject({ text: 'OK', busy: false, error: 'Could not reach the network. Try again where you have signal.' });
  // The user has pressed back by mistake.
  flow.close();
  flow.open('t1');
  expect(view().text).toBe('OK');
  const answered = flow.send();
  flow.close();
  await answered;
  flow.open('t1');
  expect(view().text).toBe('');
  flow.write('OK');
  await flow.send();
  expect(refs()[1]).toBe(refs()[0]);
  expect(refs()[2]).not.toBe(refs()[0]);
});

it('keeps the list when a later load fails, and ends the view of a chat that was off with any answer', async () => {
  flow.close();
  service.listChatThreads.mockRejectedValueOnce(new ChatFailure('network', 'en'));
  await flow.loadThreads();
  expect(view()).toMatchObject({ threads: [THREAD], error: expect.stringContaining('network') });
  service.listChatThreads.mockRejectedValueOnce(new ChatFailure('off', 'en'));
  await flow.loadThreads();
  expect(view()).toMatchObject({ off: 'Messages are not available right now.', error: '' });
  await flow.loadThreads();
  expect(view().off).toBe('');
});

it('drops what comes for the account before', async () => {
  let answer = (_consent: TranslationConsent) => {};
  service.answerChatTranslate.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const answered = flow.answerConsent(true);
  expect(view().consent).toMatchObject({ on: true, asked: true });
  flow.changeAccount();
  answer({ ...CONSENT, on: true, asked: true });
  await answered;
  expect(view()).toMatchObject({ consent: null, threads: null, threadId: '' });
});

it('begins no conversation while new enquiries are off, except about a booking', async () => {
  service.openChatThread.mockResolvedValue({ ...THREAD, id: 't2' });
  await flow.begin({ guideId: 'mori' });
  expect(service.openChatThread).not.toHaveBeenCalled();
  await flow.begin({ guideId: 'mori', bookingId: 'b1' });
  expect([view().threadId, view().threads?.map(({ id }) => id)]).toEqual(['t2', ['t2', 't1']]);
});
