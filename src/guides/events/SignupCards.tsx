import { memo, type ReactNode } from 'react';
import { Text } from 'react-native';
import type { LocalizedText } from '@/core/text/text';
import { Card } from '@/ui/Card';
import { CheckRow } from '@/ui/CheckRow';
import { Field, FieldError } from '@/ui/Field';
import { useLang, useText } from '@/ui/hooks';
import { Stepper } from '@/ui/Stepper';
import { TYPE } from '@/ui/type';
import { EVENT_PAGE, LANGUAGE_NAMES, SIGNUP_COPY, SIGNUP_ERRORS } from './copy';
import { formatJstWhen, hasBegun } from './eventTimes';
import { EVENT_LANGUAGE_IDS, type GuideEvent, openCandidateDates } from './guideEvent';
import { EMAIL_MAX, isEmail, isName, NAME_MAX, NOTE_MAX, PARTY_MAX, PARTY_MIN, type SignupDraft, withParty } from './signupDraft';

type Edit = { edit: (change: (draft: SignupDraft) => SignupDraft) => void };
/** The guest has tried to send, so what is missing is said. */
type Asked = Edit & { attempted: boolean };

const toggled = <Item extends string>(items: readonly Item[], item: Item): Item[] =>
  items.includes(item) ? items.filter((other) => other !== item) : [...items, item];

type QuestionProps = { legend: string; note?: string; error?: LocalizedText | false; children?: ReactNode };

/** One question of the form, with what its answer lacks. */
function Question({ legend, note, error, children }: QuestionProps) {
  const say = useText();
  return (
    <Card>
      <Text accessibilityRole="header" style={TYPE.heading}>
        {legend}
      </Text>
      {note ? <Text style={TYPE.note}>{note}</Text> : null}
      {children}
      {error && <FieldError text={say(error)} />}
    </Card>
  );
}

type DatesCardProps = Asked & { event: GuideEvent; dateIds: SignupDraft['dateIds'] };

/** The days among which the guide will choose. Nothing to answer when the day is set. */
export const DatesCard = memo(function DatesCard({ event, dateIds, attempted, edit }: DatesCardProps) {
  const lang = useLang();
  const say = useText();
  const open = openCandidateDates(event);
  if (open.length === 0) return null;
  return (
    <Question
      legend={say(SIGNUP_COPY.dates)}
      note={say(EVENT_PAGE.datesPending)}
      error={attempted && dateIds.length === 0 && SIGNUP_ERRORS.dates}
    >
      {open.map((date) => {
        const isOver = hasBegun(date.startsAt, Date.now());
        const isTicked = dateIds.includes(date.id);
        return (
          <CheckRow
            key={date.id}
            label={formatJstWhen(date, lang)}
            note={isOver ? say(SIGNUP_COPY.dateClosed) : undefined}
            checked={isTicked}
            disabled={isOver && !isTicked}
            testID={`signup-date-${date.id}`}
            onPress={() => edit((draft) => ({ ...draft, dateIds: toggled(draft.dateIds, date.id) }))}
          />
        );
      })}
    </Question>
  );
});

export const PartyCard = memo(function PartyCard({ party, edit }: Edit & { party: number }) {
  const say = useText();
  return (
    <Card>
      <Stepper
        label={say(SIGNUP_COPY.party)}
        value={party}
        min={PARTY_MIN}
        max={PARTY_MAX}
        onChange={(next) => edit((draft) => withParty(draft, next))}
        decLabel={say(SIGNUP_COPY.fewer)}
        incLabel={say(SIGNUP_COPY.more)}
      />
    </Card>
  );
});

export const LanguagesCard = memo(function LanguagesCard({ languages, attempted, edit }: Asked & Pick<SignupDraft, 'languages'>) {
  const say = useText();
  return (
    <Question legend={say(SIGNUP_COPY.languages)} error={attempted && languages.length === 0 && SIGNUP_ERRORS.languages}>
      {EVENT_LANGUAGE_IDS.map((id) => (
        <CheckRow
          key={id}
          label={say(LANGUAGE_NAMES[id])}
          checked={languages.includes(id)}
          testID={`signup-language-${id}`}
          onPress={() => edit((draft) => ({ ...draft, languages: toggled(draft.languages, id) }))}
        />
      ))}
    </Question>
  );
});

type InterpreterCardProps = Asked & { note?: LocalizedText; needed: SignupDraft['needsInterpreter'] };

export const InterpreterCard = memo(function InterpreterCard({ note, needed, attempted, edit }: InterpreterCardProps) {
  const say = useText();
  return (
    <Question
      legend={say(SIGNUP_COPY.interpreter)}
      note={(note && say(note)) || say(EVENT_PAGE.noInterpreter)}
      error={attempted && needed === null && SIGNUP_ERRORS.interpreter}
    >
      {(['yes', 'no'] as const).map((answer) => (
        <CheckRow
          key={answer}
          kind="radio"
          label={say(SIGNUP_COPY[answer])}
          checked={needed === answer}
          testID={`signup-interpreter-${answer}`}
          onPress={() => edit((draft) => ({ ...draft, needsInterpreter: answer }))}
        />
      ))}
    </Question>
  );
});

export const ContactCard = memo(function ContactCard({
  name,
  email,
  note,
  attempted,
  edit,
}: Asked & Pick<SignupDraft, 'name' | 'email' | 'note'>) {
  const say = useText();
  return (
    <Card style={{ gap: 14 }}>
      <Field
        label={say(SIGNUP_COPY.name)}
        value={name}
        onChangeText={(text) => edit((draft) => ({ ...draft, name: text }))}
        error={attempted && !isName(name) ? say(SIGNUP_ERRORS.name) : undefined}
        maxLength={NAME_MAX}
        testID="signup-name"
        autoComplete="name"
        textContentType="name"
        autoCapitalize="words"
      />
      <Field
        label={say(SIGNUP_COPY.email)}
        value={email}
        onChangeText={(text) => edit((draft) => ({ ...draft, email: text }))}
        error={attempted && !isEmail(email) ? say(SIGNUP_ERRORS.email) : undefined}
        maxLength={EMAIL_MAX}
        keyboardType="email-address"
        testID="signup-email"
        autoComplete="email"
        textContentType="emailAddress"
        autoCapitalize="none"
      />
      <Field
        label={say(SIGNUP_COPY.note)}
        value={note}
        onChangeText={(text) => edit((draft) => ({ ...draft, note: text }))}
        maxLength={NOTE_MAX}
        multiline
      />
    </Card>
  );
});

export const AgreementCard = memo(function AgreementCard({
  legalLine,
  agree,
  attempted,
  edit,
}: Asked & { legalLine: LocalizedText; agree: boolean }) {
  const say = useText();
  return (
    <Card>
      <CheckRow
        label={say(legalLine)}
        checked={agree}
        onPress={() => edit((draft) => ({ ...draft, agree: !draft.agree }))}
        testID="signup-agree"
      />
      {attempted && !agree && <FieldError text={say(SIGNUP_ERRORS.agreement)} />}
    </Card>
  );
});
