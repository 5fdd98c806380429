import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import type { LocalizedText } from '@/core/text/text';
import { askDirectly, httpReply } from '../../../sandbox/askDirectly';
import { forgetEvents } from '../../../sandbox/guides/board';
import { answerAsGuide, forgetRequests, guidesView } from '../../../sandbox/guides/requests';
import { BOOKING_LINK_ORIGINS } from '../origins';
import { SIGNUP_COPY, SIGNUP_ERRORS } from './copy';
import { loadEventDetail } from './eventDetail';
import { fetchSignupStatus, parseStatusLink, postSignupAction, signupStatusPageUrl, submitSignup } from './signup';
import {
  buildSignupBody,
  emptySignupDraft,
  missingEntry,
  reconcileDates,
  type SignupDraft,
  withNewQuestions,
  withParty,
} from './signupDraft';

const request = vi.hoisted(() => vi.fn());
vi.mock('@/platform/http', () => ({ request }));

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'], now: Date.parse('2026-01-12T10:00+09:00') });
  request.mockReset().mockImplementation(askDirectly);
  forgetEvents();
  forgetRequests();
});
afterEach(() => vi.useRealTimers());

const refused = (status: number, code: string) => async () => httpReply({ status, body: JSON.stringify({ code }) });
const lost = () => Promise.reject(new Error('no signal'));
/** The service takes the request, the answer is lost on its way. */
const takenButLost = async (url: string, options: object) => {
  await askDirectly(url, options);
  throw new Error('the connection broke');
};

async function eventOf(id: string) {
  const { detail, failure } = await loadEventDetail(id);
  if (!detail) throw new Error(`${id}: ${failure}`);
  return detail.event;
}

const GUEST: Partial<SignupDraft> = {
  name: ' Aki ',
  email: 'Aki@Example.com',
  languages: ['en', 'ja'],
  needsInterpreter: 'no',
  agree: true,
};
async function bodyFor(id: string, more: Partial<SignupDraft> = {}) {
  const event = await eventOf(id);
  return buildSignupBody({ ...emptySignupDraft(event, 'en'), ...GUEST, ...more }, event, '11111111-2222-3333-4444-555555555555');
}

async function send(body: string) {
  const sending = submitSignup(body);
  await vi.runAllTimersAsync();
  return sending;
}

describe('a request for a place', () => {
  it('is one request, however often its answer is lost', async () => {
    const body = await bodyFor('companion-rescue');
    request.mockImplementationOnce(takenButLost).mockImplementationOnce(takenButLost);
    expect(await send(body)).toMatchObject({ ok: true, state: 'received' });
    expect(await send(body)).toMatchObject({ ok: true });
    expect(guidesView()).toHaveLength(1);
    expect(new Set(request.mock.calls.slice(1).map(([, options]) => options.body))).toEqual(new Set([body]));
  });

  it.each([
    ['no answer at all', [lost, lost, lost], { code: 'network', uncertain: true }, 3],
    ['a clear refusal', [refused(409, 'full')], { code: 'full', uncertain: false, mayHaveArrived: false }, 1],
    ['a refusal without a known reason', [refused(400, 'constructor')], { code: 'unknown', uncertain: false }, 1],
    ['a refusal after a lost attempt', [lost, refused(409, 'full')], { code: 'full', uncertain: false, mayHaveArrived: true }, 2],
    [
      'a service that is down',
      [refused(503, ''), refused(503, ''), refused(500, 'unavailable')],
      { code: 'unavailable', uncertain: true },
      3,
    ],
    ['a page that claims success', [async () => httpReply({ body: '<p>Welcome to our hotel' })], { code: 'unknown', uncertain: true }, 1],
  ])('meets %s', async (_, answers, outcome, attempts) => {
    const body = await bodyFor('companion-rescue');
    request.mockClear();
    for (const answer of answers) request.mockImplementationOnce(answer);
    expect(await send(body)).toMatchObject({ ok: false, ...outcome });
    expect(request).toHaveBeenCalledTimes(attempts);
  });
});

test('the guide chooses a day, the guest accepts it and withdraws in the end', async () => {
  const taken = await send(await bodyFor('yotei-window', { dateIds: ['d5'] }));
  if (!taken.ok) throw new Error(taken.code);
  expect(taken.state).toBe('date_pending');
  answerAsGuide(taken.id, 'day:d6');
  expect(await fetchSignupStatus(taken)).toMatchObject({
    ok: true,
    status: { state: 'unavailable_on_date', actions: { acceptDate: true } },
  });

  expect(await postSignupAction(taken, { action: 'accept_date', dateId: 'd8' })).toEqual({ ok: false, code: 'event_changed' });
  expect(await postSignupAction(taken, { action: 'accept_date', dateId: 'd6' })).toMatchObject({
    ok: true,
    status: { state: 'confirmed' },
  });
  expect(await postSignupAction(taken, { action: 'withdraw' })).toMatchObject({ ok: true, status: { state: 'withdrawn' } });
  expect(await postSignupAction(taken, { action: 'withdraw' })).toEqual({ ok: false, code: 'closed' });
  expect(await fetchSignupStatus({ ...taken, k: 'x'.repeat(32) })).toEqual({ ok: false, code: 'not_found' });
});

test('a state that this version does not know is none, and a status without its time was true when it came', async () => {
  request.mockResolvedValue(httpReply({ body: JSON.stringify({ signup: { id: 'ES-1', state: 'constructor' } }) }));
  expect(await fetchSignupStatus({ id: 'ES-1', k: 'x' })).toMatchObject({
    ok: true,
    status: { state: null, asOf: Date.now(), event: null },
  });
  expect(await fetchSignupStatus({ id: 'ES-2', k: 'x' })).toEqual({ ok: false, code: 'unknown' });
});

test('the address of a status page leads back to its request', () => {
  const key = { id: 'ES-a1', k: 'k_-4'.repeat(8) };
  const parse = (text: string) => parseStatusLink(text, BOOKING_LINK_ORIGINS);
  const url = signupStatusPageUrl(key, 'en');
  expect(signupStatusPageUrl(key, 'zh-Hans')).toMatch(/^https:\/\/[^/]+\/zh-Hant\/guides\/signups\//);
  for (const lang of ['ja', 'en', 'zh-Hans'] as const) expect(parse(` ${signupStatusPageUrl(key, lang)}&from=mail#top `)).toEqual(key);
  for (const other of [
    url.replace('?k', '?K'),
    `${url}&k=${key.k}`,
    url.replace('https', 'http'),
    url.slice(0, -1),
    url.replace('?', ''),
    `see ${url}`,
  ]) {
    expect(parse(other), other).toBeNull();
  }
});

describe('a draft', () => {
  it('can be sent once everything is answered', async () => {
    const event = await eventOf('yotei-first');
    const answers = { full_name: 'Aki', phone: '090-1234-5678', equipment: 'ski', terms: 'yes' };
    const draft = { ...emptySignupDraft(event, 'zh-Hans'), ...GUEST, participants: [answers] };
    expect(missingEntry(draft, event)).toBeNull();
    const faults: [Partial<SignupDraft>, LocalizedText][] = [
      [{ name: ' ' }, SIGNUP_ERRORS.name],
      [{ email: 'aki@example' }, SIGNUP_ERRORS.email],
      [{ email: 'a ki@example.com' }, SIGNUP_ERRORS.email],
      [{ agree: false }, SIGNUP_ERRORS.agreement],
      [{ languages: [], agree: false }, SIGNUP_ERRORS.languages],
      [{ needsInterpreter: null }, SIGNUP_ERRORS.interpreter],
      [{ participants: [{ ...answers, terms: '' }] }, SIGNUP_ERRORS.registration],
      [{ registrationVersion: 'insurance-1' }, SIGNUP_COPY.questionsChanged],
      [withParty(draft, 2), SIGNUP_ERRORS.registration],
    ];
    for (const [fault, missing] of faults) expect(missingEntry({ ...draft, ...fault }, event), JSON.stringify(fault)).toBe(missing);
    expect(JSON.parse(buildSignupBody({ ...draft, participants: [{ ...answers, gone: 'x' }] }, event, 'key'))).toMatchObject({
      locale: 'zh-Hant',
      name: 'Aki',
      email: 'aki@example.com',
      languages: ['ja', 'en'],
      participants: [{ ...answers, height_cm: '' }],
    });
  });

  it('keeps its answers when the questions change, but asks for every consent again', async () => {
    const event = await eventOf('yotei-first');
    const draft = { ...emptySignupDraft(event, 'en'), registrationVersion: 'old', participants: [{ full_name: 'Aki', terms: 'yes' }] };
    expect(withNewQuestions(draft, event.booking!.registrationForm!)).toMatchObject({
      registrationVersion: 'insurance-2',
      participants: [{ full_name: 'Aki' }],
    });
  });

  it('loses the days that are gone, and takes the one that the guide has chosen', async () => {
    const event = await eventOf('yotei-window');
    const draft = { ...emptySignupDraft(event, 'en'), dateIds: ['d5', 'gone', 'd8'] };
    expect(reconcileDates(draft, event, Date.now()).dateIds).toEqual(['d5', 'd8']);
    expect(reconcileDates(draft, event, Date.parse('2026-01-17T06:00+09:00')).dateIds).toEqual(['d8']);
    const chosen = { ...event, booking: { ...event.booking!, confirmedDateId: 'd6' } };
    expect(reconcileDates(draft, chosen, Date.now()).dateIds).toEqual(['d6']);
    const fits = { ...draft, dateIds: ['d8'] };
    expect(reconcileDates(fits, event, Date.now())).toBe(fits);
  });
});
