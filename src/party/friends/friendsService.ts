import * as v from 'valibot';
import { currentSession, storedSession } from '@/backend/auth';
import { ORIGIN } from '@/backend/settings';
import { beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { fieldsOf } from '@/core/json';
import { listOf } from '@/core/replies';
import { request } from '@/platform/http';

const LIMIT_MS = 20_000;

/** Why something with friends did not work: the service's own code, or one of ours. */
export class FriendsError extends Error {
  override readonly name = 'FriendsError';

  constructor(
    readonly code: string,
    /** Of the service's reply; 0 without one. */
    readonly status = 0,
  ) {
    super(code);
  }
}

const friendsList = v.object({
  /** Empty until the user has chosen one. */
  publicName: v.fallback(v.string(), ''),
  /** Epoch ms; null without an invitation that still works. */
  inviteExpiresAt: v.fallback(v.nullable(v.number()), null),
  friends: listOf(v.object({ id: v.string(), name: v.string() })),
});
const friendInvite = v.object({ token: v.string(), expiresAt: v.number() });
const friendInvitePreview = v.object({ name: v.string(), alreadyFriends: v.boolean() });

export type FriendsList = v.InferOutput<typeof friendsList>;
export type FriendEntry = FriendsList['friends'][number];
export type FriendInvite = v.InferOutput<typeof friendInvite>;
export type FriendInvitePreview = v.InferOutput<typeof friendInvitePreview>;

export const listFriends = (): Promise<FriendsList> => ask(friendsList);
export const createFriendInvite = (publicName: string): Promise<FriendInvite> => ask(friendInvite, { action: 'invite', publicName });
export const previewFriendInvite = (token: string): Promise<FriendInvitePreview> => ask(friendInvitePreview, { action: 'preview', token });

const done = v.looseObject({});
export const revokeFriendInvite = (): Promise<unknown> => ask(done, { action: 'revoke' });
export const acceptFriendInvite = (token: string, publicName: string): Promise<unknown> =>
  ask(done, { action: 'accept', token, publicName });
export const removeFriend = (id: string): Promise<unknown> => ask(done, { action: 'remove', id });
export const updateFriendName = (publicName: string): Promise<unknown> => ask(done, { action: 'profile', publicName });

/** Asks in the name of the signed-in user; an answer that comes when somebody else is signed in is nobody's any more. */
async function ask<Reply extends v.GenericSchema>(reply: Reply, body?: object): Promise<v.InferOutput<Reply>> {
  const account = beginAccountDataOperation();
  const { id, token } = await signedIn();
  if (!canCommitAccountDataOperation(account)) throw new FriendsError('account_unavailable');

  const { status, ok, text } = await exchange(token, body);
  const now = await storedSession().catch(() => null);
  if (!canCommitAccountDataOperation(account) || now?.user.id !== id) throw new FriendsError('account_changed');

  if (!ok) {
    const { error } = fieldsOf(text);
    throw new FriendsError(typeof error === 'string' && error ? error : 'unavailable', status);
  }
  // A page from a hotel's network claims success, too.
  const { success, output } = v.safeParse(reply, text ? jsonOf(text) : {});
  if (!success) throw new FriendsError('unavailable', status);
  return output;
}

async function signedIn(): Promise<{ id: string; token: string }> {
  try {
    const known = await storedSession();
    const session = known && !known.user.is_anonymous ? await currentSession() : null;
    if (session) return { id: session.user.id, token: session.access_token };
  } catch {
    throw new FriendsError('auth_unavailable');
  }
  throw new FriendsError('sign_in_required', 401);
}

async function exchange(token: string, body?: object): Promise<{ status: number; ok: boolean; text: string }> {
  const headers = { accept: 'application/json', authorization: `Bearer ${token}` };
  const post = body && { method: 'POST', headers: { ...headers, 'content-type': 'application/json' }, body: JSON.stringify(body) };
  try {
    const reply = await request(`${ORIGIN}/api/friends`, { headers, ...post, signal: AbortSignal.timeout(LIMIT_MS) });
    return { status: reply.status, ok: reply.ok, text: await reply.text() };
  } catch {
    throw new FriendsError('network');
  }
}

function jsonOf(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
