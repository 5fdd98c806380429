import type { WebAnswer } from '@/backend/webService';
import { isRecord, oneOf } from '@/core/json';
import { finite } from '@/core/numbers';
import type { LocalizedText } from '@/core/text/text';
import { askGuideService } from '../guideService';
import { localizeFromContract } from '../serviceReplies';
import { confirmedDate, type GuideEvent, openCandidateDates, parseGuideEvent } from './guideEvent';

/** What only the event's own page tells. */
export type EventDetail = {
  /** When this was true, in epoch ms. */
  asOf: number;
  event: GuideEvent;
  body: LocalizedText;
  /** What a guest agrees to by asking for a place. */
  legalLine: LocalizedText;
  qualificationNotice: LocalizedText | null;
  /** Why nobody can ask for a place; null while they can. */
  closedReason: 'full' | 'past' | 'cancelled' | 'closed' | null;
};

export type DetailFailure = 'not_found' | 'network' | 'unavailable';

const LIMIT_MS = 15_000;

export async function loadEventDetail(eventId: string): Promise<{ detail: EventDetail | null; failure: DetailFailure | null }> {
  const answer = await askGuideService(`guide-event?id=${encodeURIComponent(eventId)}`, LIMIT_MS);
  const detail = answer?.ok ? parseEventDetail(answer.fields) : null;
  if (detail) return { detail, failure: null };
  if (answer?.status === 404) return { detail: null, failure: 'not_found' };
  return { detail: null, failure: answer ? 'unavailable' : 'network' };
}

function parseEventDetail(value: WebAnswer['fields']): EventDetail | null {
  const event = value && parseGuideEvent(value.event, { keepCancelled: true });
  if (!event) return null;
  const isOpen = value.signupOpen === true && hasDay(event);
  return {
    asOf: finite(value.asOf) || Date.now(),
    event,
    body: localizeFromContract(value.body),
    legalLine: localizeFromContract(value.legalLine),
    qualificationNotice: isRecord(value.qualificationNotice) ? localizeFromContract(value.qualificationNotice) : null,
    closedReason: isOpen ? null : (oneOf(['full', 'past', 'cancelled'], value.closedReason) ?? 'closed'),
  };
}

/** An event whose guide chooses the day needs days to choose from. */
const hasDay = (event: GuideEvent): boolean =>
  event.booking?.dateMode !== 'candidates' || openCandidateDates(event).length > 0 || confirmedDate(event) !== null;
