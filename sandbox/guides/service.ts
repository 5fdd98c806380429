import { nowMs } from '../clock';
import { bodyOf, type Call, json, type Reply } from '../reply';
import { allEvents, GUIDES, guideOf, text } from './board';
import { act, closedReason, findRequest, publicEvent, type Refusal, statusOf, takeRequest } from './requests';
import { guideWeek } from './week';

const SERVICES: Record<string, (call: Call) => Reply> = {
  guides: () => json({ guides: GUIDES, asOf: nowMs() }),
  'guide-events': () =>
    json({
      events: allEvents()
        .filter(({ status }) => status !== 'cancelled')
        .map(publicEvent),
      asOf: nowMs(),
    }),
  'guide-event': eventDetail,
  'guide-event-signup': signUp,
  'guide-event-signup-status': (call) => (call.method === 'POST' ? changeRequest(call) : requestStatus(call)),
  // A wish is kept by nobody: what it sets off is an e-mail.
  'guide-wish': () => json({ ok: true }),
  'guide-week': ({ query }) => json(guideWeek(query.get('from') ?? '')),
};

/** The public service of the guides, for which nobody signs in. */
export function guideService(call: Call): Reply {
  const name = call.path.split('/').at(-1) ?? '';
  return Object.hasOwn(SERVICES, name) ? SERVICES[name]!(call) : refuse({ status: 404, code: 'not_found' });
}

const refuse = ({ status, code }: Refusal): Reply => json({ ok: false, code }, status);

const LEGAL = text(
  '申し込みはガイドへのリクエストです。ガイドの確認後に成立します。入力した内容はガイドに送られます。',
  'You are asking the guide for a place. It is yours once the guide confirms. What you enter goes to the guide.',
  '這是向嚮導提出的申請，嚮導確認後才成立。你填寫的內容會傳給嚮導。',
);
const NOTICE = text(
  'このガイドの資格はまだ確認できていません。',
  'We have not yet been able to check this guide’s qualifications.',
  '我們尚未能確認這位嚮導的資格。',
);

function eventDetail({ query }: Call): Reply {
  const event = allEvents().find(({ id }) => id === query.get('id'));
  if (!event) return refuse({ status: 404, code: 'not_found' });
  const reason = closedReason(event);
  const isChecked = guideOf(event).quals.some(({ verified }) => verified);
  return json({
    asOf: nowMs(),
    event: publicEvent(event),
    body: event.body ?? text('', '', ''),
    legalLine: LEGAL,
    qualificationNotice: isChecked ? null : NOTICE,
    signupOpen: event.signup.mode === 'request' && !reason,
    closedReason: reason,
  });
}

function signUp(call: Call): Reply {
  const taken = takeRequest(new TextDecoder().decode(call.body));
  if ('code' in taken) return refuse(taken);
  const { request, replayed } = taken;
  return json({ ok: true, id: request.id, statusKey: request.k, state: request.state, replayed }, replayed ? 200 : 201);
}

function requestStatus({ query }: Call): Reply {
  const request = findRequest(query.get('id'), query.get('k'));
  return request ? json(statusOf(request)) : refuse({ status: 404, code: 'not_found' });
}

function changeRequest(call: Call): Reply {
  const { id, k, action, dateId } = bodyOf(call);
  const request = findRequest(id, k);
  if (!request) return refuse({ status: 404, code: 'not_found' });
  const refusal = act(request, action, dateId);
  return refusal ? refuse(refusal) : json({ ok: true, state: request.state, status: statusOf(request) });
}
