import { createHmac, randomBytes, randomUUID, timingSafeEqual } from 'node:crypto';
import { nowMs } from '../clock';
import type { Call } from '../reply';

export type Account = {
  id: string;
  /** Null on an anonymous account. */
  email: string | null;
  /** What the user's devices may write. */
  metadata: Record<string, unknown>;
  createdAt: string;
};

type Session = { id: string; account: Account; refreshToken: string; spentRefreshToken: string | null };

const ACCESS_LASTS_S = 3600;

let accounts: Account[] = [];
let sessions: Session[] = [];

export function forgetAccounts(): void {
  accounts = [];
  sessions = [];
}

export function createAccount(metadata: Record<string, unknown>, email: string | null = null): Account {
  const account = { id: randomUUID(), email, metadata, createdAt: new Date(nowMs()).toISOString() };
  accounts.push(account);
  return account;
}

export const accountByEmail = (email: string): Account | undefined => accounts.find((account) => account.email === email);

export function deleteAccount(account: Account): void {
  accounts = accounts.filter((other) => other !== account);
  sessions = sessions.filter((session) => session.account !== account);
}

export function openSession(account: Account): Session {
  const session = { id: randomUUID(), account, refreshToken: randomUUID(), spentRefreshToken: null };
  sessions.push(session);
  return session;
}

/** A refresh token works once; the one before it still leads to the session, for a phone that lost the reply. */
export function renewSession(refreshToken: unknown): Session | null {
  const session = sessions.find((other) => other.refreshToken === refreshToken || other.spentRefreshToken === refreshToken);
  if (!session) return null;
  if (session.refreshToken === refreshToken) {
    session.spentRefreshToken = session.refreshToken;
    session.refreshToken = randomUUID();
  }
  return session;
}

/** Signs out this device, the account's others, or all. */
export function endSessions({ id, account }: Session, scope: 'local' | 'others' | 'global'): void {
  sessions = sessions.filter(
    (session) => session.account !== account || (scope !== 'global' && (session.id === id) === (scope === 'others')),
  );
}

const key = randomBytes(32);
const encode = (value: object): string => Buffer.from(JSON.stringify(value)).toString('base64url');
const sign = (text: string): string => createHmac('sha256', key).update(text).digest('base64url');

/** The tokens and times of a session as the client library stores them. */
export function tokensOf({ id, account, refreshToken }: Session) {
  const expiresAt = Math.floor(nowMs() / 1000) + ACCESS_LASTS_S;
  const claims = {
    sub: account.id,
    session_id: id,
    aud: 'authenticated',
    role: 'authenticated',
    is_anonymous: account.email === null,
    exp: expiresAt,
  };
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`;
  return {
    access_token: `${text}.${sign(text)}`,
    token_type: 'bearer',
    expires_in: ACCESS_LASTS_S,
    expires_at: expiresAt,
    refresh_token: refreshToken,
  };
}

/** The session whose access token a call carries; null without a valid one. */
export function sessionOf({ headers }: Pick<Call, 'headers'>): Session | null {
  const [header, claims, signature = ''] = (headers.authorization ?? '').replace(/^Bearer /i, '').split('.');
  const expected = sign(`${header}.${claims}`);
  if (signature.length !== expected.length || !timingSafeEqual(Buffer.from(signature), Buffer.from(expected))) return null;
  const { session_id, exp } = JSON.parse(Buffer.from(claims ?? '', 'base64url').toString());
  return exp * 1000 > nowMs() ? (sessions.find(({ id }) => id === session_id) ?? null) : null;
}

/** Who makes a call; every service that asks for a signed-in user takes it from here. */
export const accountOf = (call: Pick<Call, 'headers'>): Account | null => sessionOf(call)?.account ?? null;
