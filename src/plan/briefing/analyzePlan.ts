import { askWebService } from '@/backend/webService';
import type { Lang } from '@/core/text/text';
import { type AiErrorKind, aiError } from './copy';
import { LANGUAGE, retryMessage, SYSTEM, userMessage } from './messages';
import type { PlanFacts } from './planFacts';
import { replyLangOk } from './replyLanguage';

export type AiMessage = { role: 'system' | 'user' | 'assistant'; content: string };
type AiRequest = { messages: readonly AiMessage[]; maxTokens: number };

export type AiBriefing = {
  text: string;
  /** False when the text is not in the language asked for. */
  langOk: boolean;
  attempts: 1 | 2;
};

const MAX_TOKENS = 700;
/** The model is silent until it has written everything. */
const THINKING_MS = 90_000;

/**
 * Has a language model sum the plan up. A reply in the wrong language is asked for once more. Fails with a message for the
 * user, in their language.
 */
export async function analyzePlan(facts: PlanFacts, lang: Lang): Promise<AiBriefing> {
  const messages: AiMessage[] = [
    { role: 'system', content: SYSTEM(LANGUAGE[lang]) },
    { role: 'user', content: userMessage(facts, lang) },
  ];
  const first = await requestAi(messages, lang);
  if (replyLangOk(first, lang)) return { text: first, langOk: true, attempts: 1 };
  const correction: AiMessage[] = [
    { role: 'assistant', content: first },
    { role: 'user', content: retryMessage(lang) },
  ];
  const second = await requestAi([...messages, ...correction], lang);
  const langOk = replyLangOk(second, lang);
  return { text: langOk ? second : first, langOk, attempts: 2 };
}

const ERROR_BY_STATUS: Record<number, AiErrorKind> = { 401: 'auth', 413: 'large', 429: 'rate' };

/** One question to the service, and its answer. */
export async function requestAi(messages: readonly AiMessage[], lang: Lang): Promise<string> {
  const failure = (kind: AiErrorKind) => new Error(aiError(kind, lang));
  const order: AiRequest = { messages, maxTokens: MAX_TOKENS };
  const answer = await askWebService('/api/ai', { as: 'user', body: order, idleMs: THINKING_MS });
  if (!answer) throw failure('network');
  if (!answer.ok) throw failure(ERROR_BY_STATUS[answer.status] ?? 'unavailable');
  const text = answer.fields?.text;
  const briefing = typeof text === 'string' ? text.trim() : '';
  if (briefing === '') throw failure('empty');
  return briefing;
}
