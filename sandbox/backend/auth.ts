import { fieldsOf } from '@/core/json';
import { bodyOf, type Call, json, type Reply, recordOf } from '../reply';
import { type Account, accountByEmail, createAccount, endSessions, openSession, renewSession, sessionOf, tokensOf } from './accounts';

/** Sign-in of the hosted backend, in the wire format of its client library. */
export function auth(call: Call): Reply {
  if (!call.headers.apikey) return json({ message: 'No API key found in request' }, 401);
  const action = `${call.method} ${call.path.replace('/auth/v1', '')}`;
  if (action === 'POST /signup') return signedIn(openSession(createAccount(recordOf(bodyOf(call).data))));
  if (action === 'POST /token') return token(call);

  const session = sessionOf(call);
  if (!session) return refused(call, 403, 'bad_jwt', 'invalid JWT');
  const { account } = session;
  if (action === 'GET /user') return json(userOf(account));
  if (action === 'PUT /user') {
    // A key that is set to null goes; the others stay.
    const changed = { ...account.metadata, ...recordOf(bodyOf(call).data) };
    account.metadata = Object.fromEntries(Object.entries(changed).filter(([, value]) => value !== null));
    return json(userOf(account));
  }
  if (action === 'POST /logout') {
    const scope = call.query.get('scope');
    endSessions(session, scope === 'local' || scope === 'others' ? scope : 'global');
    return { status: 204 };
  }
  return refused(call, 404, 'not_found', `nothing answers ${action}`);
}

function token(call: Call): Reply {
  const body = bodyOf(call);
  if (call.query.get('grant_type') === 'refresh_token') {
    const session = renewSession(body.refresh_token);
    return session ? signedIn(session) : refused(call, 400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found');
  }
  if (call.query.get('grant_type') === 'id_token' && body.provider === 'google') {
    const { email, name } = claimsOf(body.id_token);
    if (typeof email !== 'string') return refused(call, 400, 'validation_failed', 'Bad ID token');
    return signedIn(openSession(accountByEmail(email) ?? createAccount({ full_name: name, email }, email)));
  }
  return refused(call, 400, 'unsupported_grant_type', 'unsupported grant type');
}

/** The sandbox is its own Google: it believes any id token that names an e-mail address. */
const claimsOf = (idToken: unknown): Record<string, unknown> =>
  fieldsOf(Buffer.from(String(idToken).split('.')[1] ?? '', 'base64url').toString());

const signedIn = (session: ReturnType<typeof openSession>): Reply => json({ ...tokensOf(session), user: userOf(session.account) });

const VERSION = 'x-supabase-api-version';
const TEXT_CODES_SINCE = '2024-01-01';

/** Errors have another form for clients that ask for the newer version of the interface. */
function refused({ headers }: Call, status: number, code: string, message: string): Reply {
  if ((headers[VERSION] ?? '') < TEXT_CODES_SINCE) return json({ code: status, error_code: code, msg: message }, status);
  const reply = json({ code, message }, status);
  return { ...reply, headers: { ...reply.headers, [VERSION]: TEXT_CODES_SINCE } };
}

function userOf({ id, email, metadata, createdAt }: Account) {
  const provider = email === null ? {} : { provider: 'google', providers: ['google'] };
  const identities =
    email === null ? [] : [{ id: email, user_id: id, provider: 'google', identity_data: { email }, created_at: createdAt }];
  return {
    id,
    aud: 'authenticated',
    role: 'authenticated',
    email: email ?? '',
    app_metadata: provider,
    user_metadata: metadata,
    identities,
    created_at: createdAt,
    updated_at: createdAt,
    is_anonymous: email === null,
  };
}
