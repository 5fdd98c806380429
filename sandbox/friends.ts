import { randomBytes } from 'node:crypto';
import { friendName } from '@/party/friends/friendName';
import { type Account, accountOf } from './backend/accounts';
import { nowMs } from './clock';
import { bodyOf, type Call, json, type Reply } from './reply';

const INVITE_LASTS_MS = 7 * 86_400_000;
const MOST_FRIENDS = 200;

type Invite = { token: string; owner: string; createdAt: number; expiresAt: number };
/** Two accounts that are friends, or have been until one removed the other. */
type Tie = { accounts: readonly [string, string]; removedAt: number | null };

/** Public names by account. */
let names = new Map<string, string>();
let invites: Invite[] = [];
let ties: Tie[] = [];

export function forgetFriends(): void {
  names = new Map();
  invites = [];
  ties = [];
}

export function deleteFriendsOf(account: string): void {
  names.delete(account);
  invites = invites.filter(({ owner }) => owner !== account);
  ties = ties.filter(({ accounts }) => !accounts.includes(account));
}

const tieOf = (a: string, b: string): Tie | undefined => ties.find(({ accounts }) => accounts.includes(a) && accounts.includes(b));

const friendsOf = (id: string): string[] =>
  ties.flatMap(({ accounts, removedAt }) => (removedAt === null && accounts.includes(id) ? accounts.filter((other) => other !== id) : []));

const inviteOf = (id: string): Invite | undefined => invites.find(({ owner, expiresAt }) => owner === id && expiresAt > nowMs());

class Refusal extends Error {}
const refuse = (code: string): never => {
  throw new Refusal(code);
};

function setName(id: string, publicName: unknown): void {
  if (typeof publicName !== 'string' || !publicName) refuse('name_required');
  names.set(id, friendName(String(publicName)) ?? refuse('invalid_name'));
}

function invitationFor(id: string, token: unknown): Invite {
  const invite =
    invites.find((other) => other.token === token) ?? refuse(/^[0-9a-f]{64}$/.test(String(token)) ? 'invite_changed' : 'invalid_invite');
  if (invite.expiresAt <= nowMs()) refuse('invite_expired');
  if (invite.owner === id) refuse('self_invite');
  return invite;
}

const ACTIONS: Record<string, (id: string, fields: Record<string, unknown>) => object> = {
  invite(owner, { publicName }) {
    setName(owner, publicName);
    const invite = { token: randomBytes(32).toString('hex'), owner, createdAt: nowMs(), expiresAt: nowMs() + INVITE_LASTS_MS };
    invites = [...invites.filter((other) => other.owner !== owner), invite];
    return { token: invite.token, expiresAt: invite.expiresAt };
  },
  revoke(id) {
    invites = invites.filter(({ owner }) => owner !== id);
    return {};
  },
  preview(id, { token }) {
    const { owner } = invitationFor(id, token);
    return { name: names.get(owner), alreadyFriends: friendsOf(id).includes(owner) };
  },
  accept(id, { token, publicName }) {
    const { owner, createdAt } = invitationFor(id, token);
    const former = tieOf(id, owner);
    if (former?.removedAt && createdAt <= former.removedAt) refuse('new_invite_required');
    if ([id, owner].some((one) => friendsOf(one).length >= MOST_FRIENDS)) refuse('friends_limit');
    setName(id, publicName);
    ties = [...ties.filter((tie) => tie !== former), { accounts: [id, owner], removedAt: null }];
    return {};
  },
  remove(id, { id: friend }) {
    const tie = tieOf(id, String(friend));
    if (tie) tie.removedAt = nowMs();
    return {};
  },
  profile(id, { publicName }) {
    setName(id, publicName);
    return {};
  },
};

const listFor = ({ id }: Account) => ({
  publicName: names.get(id) ?? '',
  inviteExpiresAt: inviteOf(id)?.expiresAt ?? null,
  friends: friendsOf(id).map((friend) => ({ id: friend, name: names.get(friend) })),
});

/** The friends of users who have signed in. */
export function friends(call: Call): Reply {
  const account = accountOf(call);
  if (!account || account.email === null) return json({ error: 'sign_in_required' }, 401);
  if (call.method !== 'POST') return json(listFor(account));
  const { action, ...fields } = bodyOf(call);
  const act = Object.hasOwn(ACTIONS, String(action)) ? ACTIONS[String(action)] : undefined;
  try {
    return json(act ? act(account.id, fields) : refuse('unavailable'));
  } catch (error) {
    if (error instanceof Refusal) return json({ error: error.message }, 400);
    throw error;
  }
}
