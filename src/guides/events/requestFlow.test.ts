import { beforeEach, expect, test, vi } from 'vitest';
import { httpReply } from '../../../sandbox/askDirectly';
import { RequestFlow } from './requestFlow';

const request = vi.hoisted(() => vi.fn());
vi.mock('@/platform/http', () => ({ request }));
beforeEach(() => request.mockReset());

const status = (state: string) => ({ signup: { id: 'ES-1', state }, actions: { withdraw: state === 'received' } });
const reply = (body: object, code = 200) => httpReply({ status: code, body: JSON.stringify(body) });
const newFlow = () => new RequestFlow({ id: 'ES-1', k: 'k'.repeat(32) });

test('a slow look does not hide what an action has done', async () => {
  const flow = newFlow();
  let answerLate = (_reply: ReturnType<typeof httpReply>) => {};
  request.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
  const slow = flow.refresh();
  flow.tick('withdraw');
  request.mockResolvedValueOnce(reply({ ok: true, status: status('withdrawn') }));
  await flow.act({ action: 'withdraw' });
  answerLate(reply(status('received')));
  await slow;
  expect(flow.view.get()).toMatchObject({
    status: { state: 'withdrawn' },
    ticked: null,
    refreshing: false,
    done: { en: 'Your request is withdrawn' },
  });
});

test('what was seen last stays when the service refuses', async () => {
  const flow = newFlow();
  request.mockResolvedValueOnce(reply(status('received')));
  await flow.refresh();
  request.mockResolvedValueOnce(reply({}, 429));
  await flow.refresh();
  flow.tick('withdraw');
  request.mockResolvedValueOnce(reply({ code: 'past' }, 409));
  await flow.act({ action: 'withdraw' });
  expect(flow.view.get()).toMatchObject({
    status: { state: 'received' },
    failure: 'rate_limited',
    ticked: 'withdraw',
    refused: { action: 'withdraw', reason: { en: 'This has closed' } },
  });
});
