import { useCallback } from 'react';
import { Btn } from '@/ui/Btn';
import { Card, Foot } from '@/ui/Card';
import { FieldError } from '@/ui/Field';
import { useLang, useText } from '@/ui/hooks';
import { ListRow } from '@/ui/ListRow';
import { Notice } from '@/ui/Notice';
import { EVENT_PAGE, SIGNUP_COPY, SIGNUP_ERRORS } from './copy';
import type { EventDetail } from './eventDetail';
import type { EventFlow, EventFlowState } from './eventFlow';
import { Frame } from './Frame';
import { formatEventWhen } from './guideEvent';
import { ParticipantCard } from './ParticipantCard';
import { AgreementCard, ContactCard, DatesCard, InterpreterCard, LanguagesCard, PartyCard } from './SignupCards';
import { hasOldQuestions, missingEntry, type SignupDraft, withAnswer, withNewQuestions } from './signupDraft';

type SignupFormProps = {
  head: { title: string; subtitle: string };
  detail: EventDetail;
  draft: SignupDraft;
  state: Pick<EventFlowState, 'attempted' | 'sending' | 'message'>;
  flow: EventFlow;
};

/** What a guest has to say to ask for a place. Each card is drawn anew only when its own answers change. */
export function SignupForm({ head, detail: { event, legalLine }, draft, state: { attempted, sending, message }, flow }: SignupFormProps) {
  const lang = useLang();
  const say = useText();
  const { edit } = flow;
  const form = event.booking?.registrationForm;
  const setAnswer = useCallback(
    (participant: number, id: string, answer: string) => edit((last) => withAnswer(last, participant, id, answer)),
    [edit],
  );
  // Its own place may be far up the page.
  const missing = message === SIGNUP_ERRORS.entries ? missingEntry(draft, event) : null;
  const participants = form
    ? draft.participants.map((answers, i) => (
        <ParticipantCard key={i} index={i} fields={form.fields} answers={answers} attempted={attempted} onAnswer={setAnswer} />
      ))
    : [];

  return (
    <Frame
      {...head}
      rows={participants}
      below={
        <>
          <LanguagesCard languages={draft.languages} attempted={attempted} edit={edit} />
          <InterpreterCard note={event.booking?.interpreterNote} needed={draft.needsInterpreter} attempted={attempted} edit={edit} />
          <ContactCard name={draft.name} email={draft.email} note={draft.note} attempted={attempted} edit={edit} />
          <AgreementCard legalLine={legalLine} agree={draft.agree} attempted={attempted} edit={edit} />
          <Foot>{say(SIGNUP_COPY.afterSending)}</Foot>
        </>
      }
      bar={
        <>
          {message && <FieldError text={missing ? `${say(message)}\n${say(missing)}` : say(message)} testID="signup-message" />}
          <Btn icon="paper-plane-outline" label={say(SIGNUP_COPY.send)} busy={sending} onPress={flow.submit} testID="signup-send" />
        </>
      }
    >
      <Card style={{ paddingVertical: 4 }}>
        <ListRow
          first
          multiline
          icon="document-text-outline"
          label={formatEventWhen(event, lang, Date.now()).when}
          note={say(EVENT_PAGE.title)}
          onPress={() => flow.show({ view: 'detail' })}
        />
      </Card>
      <DatesCard event={event} dateIds={draft.dateIds} attempted={attempted} edit={edit} />
      <PartyCard party={draft.party} edit={edit} />
      {form && <Foot>{say(SIGNUP_COPY.answersPrivate)}</Foot>}
      {form && hasOldQuestions(draft, event) && (
        <Card tone="warn" style={{ gap: 12 }}>
          <Notice icon="help-circle-outline" text={say(SIGNUP_COPY.questionsChanged)} />
          <Btn label={say(SIGNUP_COPY.reviewQuestions)} onPress={() => edit((last) => withNewQuestions(last, form))} />
        </Card>
      )}
    </Frame>
  );
}
