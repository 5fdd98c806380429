import * as v from 'valibot';
import { currentMember, storedSession } from '@/backend/auth';
import { askWebService, refusalIn } from '@/backend/webService';
import { beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { listOf } from '@/core/replies';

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
  const member = await currentMember().catch(() => {
    throw new FriendsError('auth_unavailable');
  });
  if (!member) throw new FriendsError('sign_in_required', 401);
  if (!canCommitAccountDataOperation(account)) throw new FriendsError('account_unavailable');

  const headers = { accept: 'application/json' };
  const answer = await askWebService('/api/friends', { headers, body, as: member, limitMs: LIMIT_MS });
  if (!answer) throw new FriendsError('network');
  const now = await storedSession().catch(() => null);
  if (!canCommitAccountDataOperation(account) || now?.user.id !== member.id) throw new FriendsError('account_changed');

  const { success, output } = v.safeParse(reply, answer.fields);
  if (!answer.ok || !success) throw new FriendsError(refusalIn(answer), answer.status);
  return output;
}
