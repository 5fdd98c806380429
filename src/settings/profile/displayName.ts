import { isRecord } from '@/core/json';
import type { HttpOptions, HttpReply } from '@/platform/contract';

/** In UTF-16 units, as a text input counts them. */
export const NAME_MAX_LENGTH = 60;
const TIMEOUT_MS = 15_000;

export type AccountSession = { id: string; token: string; anonymous: boolean };

export type DisplayNameInput = {
  /** Of the account whose name the user has before them. */
  expectedId: string;
  name: string;
  /** The backend's address and its public key. */
  origin: string;
  key: string;
  fetchImpl: (url: string, options: HttpOptions) => Promise<HttpReply>;
  session: () => Promise<AccountSession | null>;
};

type Failure = 'invalid_name' | 'account_changed' | 'profile_unavailable' | 'profile_not_confirmed';
const failure = (code: Failure): Error => new Error(code);

/** Stores the name that others see. It succeeds only once the backend has confirmed the name for this very account. */
export async function saveDisplayName(input: DisplayNameInput): Promise<{ id: string; name: string }> {
  const { expectedId, origin, key, fetchImpl, session } = input;
  const name = input.name.trim();
  // biome-ignore lint/suspicious/noControlCharactersInRegex: a name holds none
  if (!name || name.length > NAME_MAX_LENGTH || /[\u0000-\u001f\u007f]/.test(name)) throw failure('invalid_name');

  const own = await session();
  if (!own || own.anonymous || own.id !== expectedId) throw failure('account_changed');

  const reply = await fetchImpl(`${origin}/auth/v1/user`, {
    method: 'PUT',
    headers: { apikey: key, authorization: `Bearer ${own.token}`, 'content-type': 'application/json' },
    body: JSON.stringify({ data: { full_name: name } }),
    redirect: 'error',
    signal: AbortSignal.timeout(TIMEOUT_MS),
  });
  if (!reply.ok) throw failure('profile_unavailable');

  const body = await reply.json();
  const user = isRecord(body) && isRecord(body.user) ? body.user : body;
  const isOwn = isRecord(user) && user.id === own.id && (await session())?.id === own.id;
  if (!isOwn) throw failure('account_changed');
  if (!isRecord(user.user_metadata) || user.user_metadata.full_name !== name) throw failure('profile_not_confirmed');
  return { id: own.id, name };
}
