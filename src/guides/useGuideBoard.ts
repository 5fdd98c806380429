import { fieldsOf, isRecord } from '@/core/json';
import { finite } from '@/core/numbers';
import { keyValue } from '@/platform/keyValue';
import { type GuideEvent, parseGuideEvent } from './events/guideEvent';
import { type Guide, parseGuide } from './guideBoard';
import { askGuideService, type ServiceAnswer } from './guideService';
import { APP_WEB_ORIGIN } from './origins';
import { rowsOf } from './serviceReplies';
import { sharedLoad } from './sharedLoad';

/** One list of the board, or why there is none. */
export type BoardList<Row> =
  | {
      rows: readonly Row[];
      /** When the service put it together, in epoch ms; 0 when it did not say. */
      asOf: number;
      /** Kept from an earlier time. */
      stale: boolean;
    }
  | { failure: 'offline' | 'unavailable' };

export type GuideBoard = { guides: BoardList<Guide>; events: BoardList<GuideEvent> };

const KEY = `kelvaron.guides.board.v2:${APP_WEB_ORIGIN}`;
const KEEP_MS = 24 * 3_600_000;
const LIMIT_MS = 8000;

/** Asks for both lists. One that does not come is replaced by the last one that did, for a day. */
export async function fetchGuideBoard(): Promise<GuideBoard> {
  const now = Date.now();
  const answers = await Promise.all([askGuideService('guides', LIMIT_MS), askGuideService('guide-events', LIMIT_MS)]);
  const came = { ...replyWith('guides', answers[0], now), ...replyWith('events', answers[1], now) };
  // Replies are kept as they came, so that a later version of the app reads them its own way.
  const kept = { ...fieldsOf(await keyValue.get(KEY).catch(() => null)), ...came };
  if (Object.keys(came).length > 0) await keyValue.set(KEY, JSON.stringify(kept)).catch(() => {});

  function listOf<Row>(name: string, answer: ServiceAnswer | null, parse: (row: unknown) => Row | null): BoardList<Row> {
    const { reply, savedAt } = (kept[name] ?? {}) as { reply?: unknown; savedAt?: unknown };
    const ageMs = now - (finite(savedAt) ?? Number.NaN);
    if (isRecord(reply) && ageMs >= 0 && ageMs <= KEEP_MS) {
      return { rows: rowsOf(reply[name], parse), asOf: finite(reply.asOf) ?? 0, stale: !(name in came) };
    }
    return { failure: answer && !answer.ok ? 'unavailable' : 'offline' };
  }
  return { guides: listOf('guides', answers[0], parseGuide), events: listOf('events', answers[1], parseGuideEvent) };
}

/** The reply under the name of its list; nothing when the list is not in it, as in a page of a hotel's network. */
function replyWith(name: string, answer: ServiceAnswer | null, savedAt: number): Record<string, unknown> {
  const isThere = answer?.ok && isRecord(answer.json) && Array.isArray(answer.json[name]);
  return isThere ? { [name]: { reply: answer.json, savedAt } } : {};
}

export const useGuideBoard = sharedLoad(fetchGuideBoard);
