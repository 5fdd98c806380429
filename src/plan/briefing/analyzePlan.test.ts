import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LANGS } from '@/core/text/text';
import { buildTourPlan } from '@/plan/buildTourPlan';
import { TOMORROWS_INPUT } from '@/plan/examplePlans';
import type { HttpOptions } from '@/platform/contract';
import { keyValue } from '@/platform/keyValue';
import { askDirectly, httpReply } from '../../../sandbox/askDirectly';
import { forgetAccounts } from '../../../sandbox/backend/accounts';
import { json, type Reply } from '../../../sandbox/reply';
import { resetSituation, situation } from '../../../sandbox/situation';
import { type AiMessage, analyzePlan } from './analyzePlan';
import { planFactsFrom } from './planFacts';
import { replyLangOk, scriptCount } from './replyLanguage';

const { request } = vi.hoisted(() => ({ request: vi.fn() }));
vi.mock('@/platform/http', () => ({ request }));

const FACTS = planFactsFrom(buildTourPlan(TOMORROWS_INPUT), 'en');
const questions = (): AiMessage[][] =>
  request.mock.calls.filter(([url]) => url.endsWith('/api/ai')).map(([, { body }]) => JSON.parse(body).messages);

/** Lets the service answer like this, one reply after another, and the truth after that. */
function answerWith(...replies: (Reply | Error)[]): void {
  request.mockImplementation(async (url: string, options: HttpOptions) => {
    const reply = url.endsWith('/api/ai') ? replies.shift() : undefined;
    if (reply instanceof Error) throw reply;
    return reply ? httpReply(reply) : askDirectly(url, options);
  });
}

beforeEach(async () => {
  await keyValue.removeMany(await keyValue.keys());
  request.mockReset();
  answerWith();
});
afterEach(resetSituation);

it.each(LANGS)('sums a plan up in %s', async (lang) => {
  const briefing = await analyzePlan(FACTS, lang);
  expect(briefing).toMatchObject({ langOk: true, attempts: 1 });
  expect(briefing.text).toMatch(/2027-01-16.*4\.9.*18.*35/);
  const [[system, user]] = questions() as [[AiMessage, AiMessage]];
  expect([system.role, user.role]).toEqual(['system', 'user']);
  const language = { ja: 'Japanese', en: 'English', 'zh-Hant': 'Traditional Chinese', 'zh-Hans': 'Simplified Chinese' }[lang];
  expect(system.content).toMatch(new RegExp(`^OUTPUT LANGUAGE: ${language}\\.[^]*${language}\\.$`));
  expect(user.content).toMatch(new RegExp(`^Write your reply in ${language}\\.\n\nArea: 羊蹄山`));
});

it('asks once more for a reply in another language, and tells when that does not help', async () => {
  situation.briefing = 'foreign';
  const briefing = await analyzePlan(FACTS, 'en');
  expect(briefing).toMatchObject({ langOk: false, attempts: 2, text: expect.stringContaining('計画です') });
  expect(questions()[1]?.slice(2)).toEqual([
    { role: 'assistant', content: briefing.text },
    { role: 'user', content: expect.stringMatching(/^That reply was not written in English\. Write the SAME briefing again/) },
  ]);

  situation.briefing = 'good';
  answerWith(json({ text: 'これは日本語の返事です。' }));
  expect(await analyzePlan(FACTS, 'en')).toMatchObject({ langOk: true, attempts: 2, text: expect.stringMatching(/^This plan is/) });
});

const KANJI = json({ text: '羊蹄山北東斜面新雪十八糎' });
it.each<[string, (Reply | Error)[], string]>([
  ['no connection', [new Error('Network request failed')], 'Could not reach the AI service.'],
  ['a connection lost on the second question', [KANJI, new Error('Network request failed')], 'Could not reach the AI service.'],
  ['a token refused twice', [json({}, 401), json({}, 401)], 'Could not verify AI authentication.'],
  ['status 413', [json({}, 413)], 'This plan is too large'],
  ['status 429', [json({}, 429)], 'The AI request limit was reached.'],
  ['status 500', [json({}, 500)], 'The AI service is currently unavailable.'],
  ['a page in place of the answer', [{ body: '<!doctype html>' }], 'The AI service returned an empty response.'],
  ['a text that is none', [json({ text: 7 })], 'The AI service returned an empty response.'],
  ['a blank text', [json({ text: ' \n' })], 'The AI service returned an empty response.'],
])('says what went wrong after %s', async (_, replies, message) => {
  answerWith(...replies);
  await expect(analyzePlan(FACTS, 'en')).rejects.toThrow(message);
});

it('renews a refused token once and asks again', async () => {
  answerWith(json({}, 401));
  expect(await analyzePlan(FACTS, 'en')).toMatchObject({ langOk: true, attempts: 1 });
  expect(questions()).toHaveLength(2);

  // The backend no longer knows the session at all.
  forgetAccounts();
  await expect(analyzePlan(FACTS, 'en')).rejects.toThrow('Could not verify AI authentication.');
  expect(await analyzePlan(FACTS, 'en')).toMatchObject({ langOk: true });
});

it.each([
  ['ja', '羊蹄山北東斜面新雪', false],
  ['ja', '羊蹄山の計画ですよ', true],
  ['en', 'a'.repeat(19), false],
  ['en', `${'a'.repeat(85)}${'山'.repeat(15)}`, true],
  ['en', `${'a'.repeat(84)}${'山'.repeat(16)}`, false],
  ['zh-Hant', `${'山'.repeat(23)}のの`, true],
  ['zh-Hans', `${'山'.repeat(22)}のの`, false],
  ['zh-Hans', '2027-01-16 …', false],
] as const)('tells whether a text is %s: %s', (lang, text, expected) => {
  expect(replyLangOk(text, lang)).toBe(expected);
});

it('counts scripts without digits, full-width letters and the middle dot', () => {
  expect(scriptCount('ア・ｱ山Ａ a1。')).toEqual({ kana: 2, han: 1, latin: 1 });
});
