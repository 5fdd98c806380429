import { fieldsOf } from '@/core/json';
import { scriptLiteral } from '@/core/text/scriptLiteral';
import type { Lang } from '@/core/text/text';

// How the app hands a track to the replay page of the web origin and learns that the page has taken it.

export const REPLAY_BRIDGE_VERSION = 1;
/** How long an attempt may take, the loading of the page included. */
export const REPLAY_ACK_TIMEOUT_MS = 7000;
/** The page may begin to listen only after it has loaded, so the request is repeated. */
export const REPLAY_POST_INTERVAL_MS = 400;
export const REPLAY_POST_ATTEMPTS = 18;

export type ReplayHandshake = {
  /** waiting: for the page, or for its answer. ready: it has taken the track. */
  phase: 'waiting' | 'ready' | 'unavailable';
  /** 0 for the first one. */
  attempt: number;
  /** Whether the page of this attempt has been given the request. */
  posted: boolean;
  requestId: string;
  sessionId: string;
};

export type ReplayAck = { type: 'kelvaron-replay-ack'; version: 1; requestId: string; status: 'accepted' };

export type ReplayAction =
  { type: 'posted' | 'legacy-ready' | 'timeout' | 'failed'; attempt: number } | { type: 'ack'; ack: ReplayAck } | { type: 'retry' };

export const createReplayHandshake = (sessionId: string): ReplayHandshake => attemptOf(sessionId, 0);

const attemptOf = (sessionId: string, attempt: number): ReplayHandshake => ({
  phase: 'waiting',
  attempt,
  posted: false,
  requestId: `${sessionId}:${attempt}`,
  sessionId,
});

/** Events of an earlier attempt, and those that come too early or too late, leave the state as it is. */
export function replayHandshakeReducer(state: ReplayHandshake, action: ReplayAction): ReplayHandshake {
  if ('attempt' in action && action.attempt !== state.attempt) return state;
  const waiting = state.phase === 'waiting';
  const awaitsAnswer = waiting && state.posted;
  switch (action.type) {
    case 'posted':
      return waiting && !state.posted ? { ...state, posted: true } : state;
    case 'ack':
      return awaitsAnswer && action.ack.requestId === state.requestId ? { ...state, phase: 'ready' } : state;
    case 'legacy-ready':
      return awaitsAnswer ? { ...state, phase: 'ready' } : state;
    case 'timeout':
      return waiting ? { ...state, phase: 'unavailable' } : state;
    case 'failed':
      return state.phase === 'unavailable' ? state : { ...state, phase: 'unavailable' };
    case 'retry':
      return state.phase === 'unavailable' ? attemptOf(state.sessionId, state.attempt + 1) : state;
  }
}

export function replayUrl(origin: string, lang: Lang): string {
  const site = origin.replace(/\/+$/, '');
  return lang === 'ja' ? `${site}/ja/plan/?tier=high&app=1` : `${site}/plan/?tier=high&app=1&lang=${lang}`;
}

export function isReplayOriginUrl(base: string, url: string): boolean {
  try {
    return new URL(url).origin === new URL(base).origin;
  } catch {
    return false;
  }
}

export const replayRequestMessage = (requestId: string, gpx: string): string =>
  JSON.stringify({ type: 'kelvaron-replay', version: REPLAY_BRIDGE_VERSION, requestId, gpx });

export function parseReplayAck(data: unknown): ReplayAck | null {
  const { type, version, requestId, status } = parseMessage(data);
  if (type !== 'kelvaron-replay-ack' || version !== REPLAY_BRIDGE_VERSION || status !== 'accepted') return null;
  return typeof requestId === 'string' && requestId !== '' ? { type, version, requestId, status } : null;
}

/** Older pages do not acknowledge; they tell in these words that they are up. */
export const isLegacyReplayReadyMessage = (data: unknown): boolean =>
  ['buddy-join', 'buddy-leave'].includes(String(parseMessage(data).type));

const parseMessage = (data: unknown): Record<string, unknown> => fieldsOf(typeof data === 'string' ? data : null);

/** Posts the message inside the page, again and again. The track's name in it was typed by somebody: it stays a text. */
export const replayInjectionScript = (message: string): string => `(function () {
  try {
    var message = ${scriptLiteral(message)};
    var left = ${REPLAY_POST_ATTEMPTS};
    var post = function () {
      left -= 1;
      try { window.postMessage(message, '*'); } catch (error) {}
    };
    post();
    var timer = setInterval(function () {
      if (left <= 0) clearInterval(timer);
      else post();
    }, ${REPLAY_POST_INTERVAL_MS});
  } catch (error) {}
})(); true;`;
