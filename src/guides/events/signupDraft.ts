import type { Lang, LocalizedText } from '@/core/text/text';
import { SIGNUP_COPY, SIGNUP_ERRORS } from './copy';
import { hasBegun } from './eventTimes';
import { confirmedDate, EVENT_LANGUAGE_IDS, type EventLanguage, type GuideEvent, openCandidateDates } from './guideEvent';
import { type RegistrationAnswers, type RegistrationForm, registrationErrors } from './registrationForm';

export const PARTY_MIN = 1;
export const PARTY_MAX = 40;
export const NAME_MAX = 80;
export const EMAIL_MAX = 160;
export const NOTE_MAX = 1000;

/** What the guest has filled in so far. */
export type SignupDraft = {
  /** In which the service writes to the guest. */
  locale: Lang;
  /** The days on which the guest can come, of those among which the guide has yet to choose; or the day that is chosen. */
  dateIds: readonly string[];
  party: number;
  languages: readonly EventLanguage[];
  needsInterpreter: 'yes' | 'no' | null;
  name: string;
  email: string;
  note: string;
  agree: boolean;
  /** The version of the registration form that the participants' answers belong to; null without a form. */
  registrationVersion: string | null;
  participants: readonly RegistrationAnswers[];
};

const formOf = (event: GuideEvent): RegistrationForm | null => event.booking?.registrationForm ?? null;

export const emptySignupDraft = (event: GuideEvent, locale: Lang): SignupDraft => ({
  locale,
  dateIds: chosenDay(event),
  party: PARTY_MIN,
  languages: [],
  needsInterpreter: null,
  name: '',
  email: '',
  note: '',
  agree: false,
  registrationVersion: formOf(event)?.version ?? null,
  participants: [{}],
});

const chosenDay = (event: GuideEvent): string[] => {
  const chosen = confirmedDate(event);
  return chosen ? [chosen.id] : [];
};

/** The draft with only such days as the event still offers; the very same draft when nothing has changed. */
export function reconcileDates(draft: SignupDraft, event: GuideEvent, nowMs: number): SignupDraft {
  const open = openCandidateDates(event).filter((date) => !hasBegun(date.startsAt, nowMs));
  const dateIds = open.length > 0 ? draft.dateIds.filter((id) => open.some((date) => date.id === id)) : chosenDay(event);
  return `${dateIds}` === `${draft.dateIds}` ? draft : { ...draft, dateIds };
}

/** As many records as participants, each keeping its place. */
export const withParty = (draft: SignupDraft, party: number): SignupDraft => ({
  ...draft,
  party,
  participants: Array.from({ length: party }, (_, i) => draft.participants[i] ?? {}),
});

export const withAnswer = (draft: SignupDraft, participant: number, id: string, answer: string): SignupDraft => ({
  ...draft,
  participants: draft.participants.map((answers, i) => (i === participant ? { ...answers, [id]: answer } : answers)),
});

/** Takes the answers over to a new version of the questions. What was agreed to may read differently now, so consents start anew. */
export function withNewQuestions(draft: SignupDraft, form: RegistrationForm): SignupDraft {
  const consents = new Set(form.fields.filter(({ kind }) => kind === 'consent').map(({ id }) => id));
  const participants = draft.participants.map((answers) => Object.fromEntries(Object.entries(answers).filter(([id]) => !consents.has(id))));
  return { ...draft, registrationVersion: form.version, participants };
}

// Each check reads one part of the draft, so that a key press costs no more than its own field.

export const isName = (text: string): boolean => text.trim() !== '';
export const isEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text.trim());
const lacksDates = (draft: SignupDraft, event: GuideEvent): boolean => draft.dateIds.length === 0 && openCandidateDates(event).length > 0;
export const hasOldQuestions = (draft: SignupDraft, event: GuideEvent): boolean => {
  const form = formOf(event);
  return form !== null && form.version !== draft.registrationVersion;
};

/** The first thing, from the top of the form, without which the service takes no request; null when all is there. */
export function missingEntry(draft: SignupDraft, event: GuideEvent): LocalizedText | null {
  const form = formOf(event);
  if (lacksDates(draft, event)) return SIGNUP_ERRORS.dates;
  if (hasOldQuestions(draft, event)) return SIGNUP_COPY.questionsChanged;
  if (form && registrationErrors(form, draft.participants, draft.party).length > 0) return SIGNUP_ERRORS.registration;
  if (draft.languages.length === 0) return SIGNUP_ERRORS.languages;
  if (draft.needsInterpreter === null) return SIGNUP_ERRORS.interpreter;
  if (!isName(draft.name)) return SIGNUP_ERRORS.name;
  if (!isEmail(draft.email)) return SIGNUP_ERRORS.email;
  return draft.agree ? null : SIGNUP_ERRORS.agreement;
}

/** The request as the service takes it. By the client key it tells a repeated request from a second one. */
export function buildSignupBody(draft: SignupDraft, event: GuideEvent, clientKey: string): string {
  const { locale, dateIds, party, languages, needsInterpreter, agree, registrationVersion, participants } = draft;
  const form = formOf(event);
  // An event may have lost its questions while the guest was answering them.
  const answered = (answers: RegistrationAnswers) => Object.fromEntries(form?.fields.map(({ id }) => [id, answers[id] ?? '']) ?? []);
  return JSON.stringify({
    guideId: event.guideId,
    eventId: event.id,
    locale: locale === 'zh-Hans' ? 'zh-Hant' : locale,
    dateIds,
    party,
    languages: EVENT_LANGUAGE_IDS.filter((id) => languages.includes(id)),
    needsInterpreter,
    name: draft.name.trim(),
    email: draft.email.trim().toLowerCase(),
    note: draft.note.trim(),
    agree,
    source: 'app',
    clientKey,
    ...(form && { registrationVersion, participants: participants.map(answered) }),
  });
}
