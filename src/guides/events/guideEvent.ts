import { isRecord, oneOf, rowsOf } from '@/core/json';
import { finite, roundHalfUp } from '@/core/numbers';
import { type Lang, type LocalizedText, sayIn } from '@/core/text/text';
import { addressOf, localizeFromContract, textOf, textsOf, upTo } from '../serviceReplies';
import { EVENT_COPY } from './eventCopy';
import { candidatesLabel, type EventSpan, endMs, formatJstWhen, jstWall, relativeLabel, timeMs } from './eventTimes';
import { parseRegistrationForm, type RegistrationForm } from './registrationForm';

/** The order in which languages are listed everywhere. */
export const EVENT_LANGUAGE_IDS = ['ja', 'en', 'zh', 'ko'] as const;
export type EventLanguage = (typeof EVENT_LANGUAGE_IDS)[number];

const EVENT_KINDS = ['lecture', 'group', 'meetup', 'activity', 'experience'] as const;
type EventKind = (typeof EVENT_KINDS)[number];

/** One of the days that a guide may choose for an event. */
type BookingDate = EventSpan & { id: string };

type EventBooking = {
  /** "candidates": the guide decides late, by the weather, on one of `dates`. */
  dateMode: 'fixed' | 'candidates';
  dates: readonly BookingDate[];
  confirmedDateId: string | null;
  dateNote: LocalizedText;
  languages: readonly EventLanguage[];
  interpreterNote: LocalizedText;
  /** "tbd": the guide has not set it yet. */
  priceMode: 'fixed' | 'free' | 'tbd';
  payment: 'cash_on_day' | 'none' | null;
  registrationForm: RegistrationForm | null;
  signupClosesAt: string | null;
};

/** An event that a guide offers. Its times are texts of the service, read by `eventTimes`. */
export type GuideEvent = EventSpan & {
  id: string;
  guideId: string;
  guideName: LocalizedText;
  kind: EventKind;
  title: LocalizedText;
  summary: LocalizedText;
  /** The guide service area, and the peak's id; empty when it names none. */
  area: string;
  terrainId: string;
  placeName: string;
  /** Null where there is no limit. */
  spotsLeft: number | null;
  priceJpy: number;
  /** "request": through the app; "external": on the page at `url`. */
  signup: { mode: 'request' | 'external' | 'none'; url: string };
  icsUrl: string;
  status: string;
  booking: EventBooking | null;
};

/** The event, null when it lacks what every event has. A cancelled one counts only where its guests are told about it. */
export function parseGuideEvent(value: unknown, { keepCancelled = false } = {}): GuideEvent | null {
  if (!isRecord(value)) return null;
  const id = textOf(value.id);
  const guideId = textOf(value.guideId);
  const startsAt = textOf(value.startsAt);
  const kind = oneOf(EVENT_KINDS, value.kind);
  const status = textOf(value.status);
  if (!id || !guideId || !startsAt || !kind || (status === 'cancelled' && !keepCancelled)) return null;
  const signup = isRecord(value.signup) ? value.signup : {};
  return {
    id,
    guideId,
    guideName: localizeFromContract(value.guideName),
    kind,
    title: localizeFromContract(value.title),
    summary: localizeFromContract(value.summary, upTo(200)),
    area: textOf(value.area),
    terrainId: textOf(value.terrainId),
    placeName: isRecord(value.place) ? textOf(value.place.name) : '',
    startsAt,
    endsAt: textOf(value.endsAt) || null,
    allDay: value.allDay === true,
    spotsLeft: (finite(value.capacity) ?? 0) > 0 ? finite(value.spotsLeft) : null,
    priceJpy: finite(value.priceJpy) ?? 0,
    signup: { mode: oneOf(['request', 'external'], signup.mode) ?? 'none', url: addressOf(signup.url) },
    icsUrl: addressOf(value.icsUrl),
    status,
    booking: parseBooking(value.booking),
  };
}

function parseBooking(value: unknown): EventBooking | null {
  if (!isRecord(value)) return null;
  const dateMode = oneOf(['fixed', 'candidates'], value.dateMode);
  if (!dateMode) return null;
  const isOpen = dateMode === 'candidates';
  const languages = textsOf(value.languages);
  const signupClosesAt = textOf(value.signupClosesAt);
  return {
    dateMode,
    dates: isOpen ? rowsOf(value.dates, parseBookingDate) : [],
    confirmedDateId: (isOpen && textOf(value.confirmedDateId)) || null,
    dateNote: localizeFromContract(value.dateNote),
    languages: EVENT_LANGUAGE_IDS.filter((id) => languages.includes(id)),
    interpreterNote: localizeFromContract(value.interpreterNote),
    priceMode: oneOf(['fixed', 'free'], value.priceMode) ?? 'tbd',
    payment: oneOf(['cash_on_day', 'none'], value.payment),
    registrationForm: parseRegistrationForm(value.registrationForm),
    signupClosesAt: timeMs(signupClosesAt) === null ? null : signupClosesAt,
  };
}

function parseBookingDate(value: unknown): BookingDate | null {
  if (!isRecord(value)) return null;
  const id = textOf(value.id);
  const startsAt = textOf(value.startsAt);
  const endsAt = textOf(value.endsAt);
  if (!id || !jstWall(startsAt)) return null;
  return { id, startsAt, endsAt: jstWall(endsAt) ? endsAt : null, allDay: value.allDay === true };
}

/** The day that the guide chose among the candidates. */
export function confirmedDate({ booking }: GuideEvent): BookingDate | null {
  return booking?.dates.find(({ id }) => id === booking.confirmedDateId) ?? null;
}

/** The days among which the guide has yet to choose. */
export function openCandidateDates({ booking }: GuideEvent): readonly BookingDate[] {
  return booking && !booking.confirmedDateId ? booking.dates : [];
}

/** When the event is over, in epoch ms: as long as the guide has not chosen, the last of the days. */
export function eventEndMs(event: GuideEvent): number | null {
  const open = openCandidateDates(event);
  if (open.length > 0) return Math.max(...open.map((date) => endMs(date) ?? 0));
  return endMs(confirmedDate(event) ?? event);
}

/** When an event takes place, and how far off that is: "in 2 days", or nothing once it is over. */
type EventWhen = { when: string; relative: string };

export function formatEventWhen(event: GuideEvent, lang: Lang, nowMs: number): EventWhen {
  const open = openCandidateDates(event);
  const next = open.find((date) => (endMs(date) ?? 0) >= nowMs) ?? open.at(-1) ?? confirmedDate(event) ?? event;
  return { when: open.length > 0 ? candidatesLabel(open, lang) : formatJstWhen(next, lang), relative: relativeLabel(next, nowMs, lang) };
}

export const kindLabel = (kind: EventKind): LocalizedText => EVENT_COPY.kinds[kind];

/** An amount in yen, as in "¥12,000". */
export const yen = (amount: number): string => `¥${String(roundHalfUp(amount)).replace(/\B(?=(?:\d{3})+$)/g, ',')}`;

export function priceLabel({ booking, priceJpy }: GuideEvent, lang: Lang): string {
  const say = sayIn(lang);
  if (booking?.priceMode === 'free' || (!booking && priceJpy <= 0)) return say(EVENT_COPY.free);
  return booking?.priceMode === 'tbd' || priceJpy <= 0 ? say(EVENT_COPY.priceToCome) : say(EVENT_COPY.paidToGuide, yen(priceJpy));
}
