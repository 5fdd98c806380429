import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { backendClient } from '@/backend/client';
import { ORIGIN } from '@/backend/settings';
import { beginAccountDeletionBarrier, cancelAccountDeletionBarrier } from '@/core/account/accountData';
import type { HttpOptions } from '@/platform/contract';
import { phone } from '@/platform/phone.web';
import { askDirectly, httpReply } from '../../../sandbox/askDirectly';
import { forgetFriends } from '../../../sandbox/friends';
import { json } from '../../../sandbox/reply';
import { clearFriendInvite, friendInviteUrl, getPendingFriendInvite, parseFriendInvite, queueFriendInvite } from './friendLinks';
import { friendName } from './friendName';
import { FriendsFlow } from './friendsFlow';
import { acceptFriendInvite, createFriendInvite, listFriends } from './friendsService';

const { request } = vi.hoisted(() => ({ request: vi.fn() }));
vi.mock('@/platform/http', () => ({ request }));

const TOKEN = '0123456789abcdef'.repeat(4);
const LINK = `${ORIGIN}/friends/#${TOKEN}`;

describe('an invitation', () => {
  it.each([
    [` ${LINK}\n`, TOKEN],
    [LINK.replace('abcdef', 'Abcdef'), null],
    [LINK.slice(0, -1), null],
    [`${LINK}0`, null],
    [LINK.replace('/friends/', '/friends'), null],
    [LINK.replace('/friends/', '/ja/friends/'), null],
    [LINK.replace('#', '?a=1#'), null],
    [LINK.replace('https://', 'https://me@'), null],
    [LINK.replace('https:', 'http:'), null],
    [LINK + ' '.repeat(257 - LINK.length), null],
    [undefined, null],
  ])('%j has the token %s', (link, token) => {
    expect(parseFriendInvite(link)).toBe(token);
  });

  it('waits until it has been looked at, and a newer one takes its place', () => {
    expect([friendInviteUrl(TOKEN), friendInviteUrl(TOKEN.toUpperCase())]).toEqual([LINK, null]);
    expect(queueFriendInvite(LINK)).toBe(true);
    const first = getPendingFriendInvite()!;
    expect([queueFriendInvite('nonsense'), getPendingFriendInvite()]).toEqual([false, first]);
    queueFriendInvite(LINK);
    expect(getPendingFriendInvite()).toEqual({ token: TOKEN, requestId: first.requestId + 1 });
    clearFriendInvite();
  });
});

it.each([
  ['  Yuki ', 'Yuki'],
  ['e\u0301'.repeat(60), 'é'.repeat(60)],
  ['x'.repeat(61), null],
  ['   ', null],
  ['Yu\u200bki', null],
  ['\u202eikuY', null],
])('takes %j for the name %s', (text, name) => {
  expect(friendName(text)).toBe(name);
});

const signIn = (email: string) =>
  backendClient.signInWithGoogleToken(`e30.${Buffer.from(JSON.stringify({ email, name: email })).toString('base64url')}.`);

/** The friends service answers the next request like this. */
const answerOnce = (reply: () => ReturnType<typeof httpReply> | Promise<never>) =>
  request.mockImplementation(async (url: string, options: HttpOptions) => {
    if (!url.endsWith('/api/friends')) return askDirectly(url, options);
    request.mockImplementation(askDirectly);
    return reply();
  });

beforeEach(async () => {
  forgetFriends();
  request.mockReset().mockImplementation(askDirectly);
  phone.setForeground(true);
  await signIn('aki@example.com');
});
afterEach(clearFriendInvite);

describe('the service', () => {
  it('is asked only for somebody who has signed in', async () => {
    await backendClient.endSession('local');
    await backendClient.ensureSession();
    request.mockClear();
    await expect(listFriends()).rejects.toMatchObject({ code: 'sign_in_required', status: 401 });
    expect(request).not.toHaveBeenCalled();
  });

  it.each([
    ['unavailable', 500, () => httpReply({ status: 500, body: '<p>Oops' })],
    ['friends_limit', 400, () => httpReply(json({ error: 'friends_limit' }, 400))],
    ['unavailable', 200, () => httpReply({ body: '<p>Welcome to our hotel' })],
    ['unavailable', 200, () => httpReply(json({}))],
    ['network', 0, () => Promise.reject(new Error('timed out'))],
  ])('fails with "%s" after status %s', async (code, status, reply) => {
    answerOnce(reply);
    await expect(createFriendInvite('Aki')).rejects.toMatchObject({ code, status });
  });

  it('names the other friends when one cannot be read', async () => {
    const ben = { id: 'b', name: 'Ben' };
    answerOnce(() => httpReply(json({ publicName: null, inviteExpiresAt: 'soon', friends: [null, { id: 'c', name: {} }, ben] })));
    expect(await listFriends()).toEqual({ publicName: '', inviteExpiresAt: null, friends: [ben] });
  });

  it('speaks to nobody else when the account has changed meanwhile', async () => {
    answerOnce(() => httpReply(json({ publicName: 'Aki', friends: [] })));
    const listing = listFriends();
    await signIn('ben@example.com');
    await expect(listing).rejects.toMatchObject({ code: 'account_changed' });
    beginAccountDeletionBarrier();
    await expect(listFriends()).rejects.toMatchObject({ code: 'account_unavailable' });
    cancelAccountDeletionBarrier();
  });
});

describe('the screen', () => {
  let flow: FriendsFlow;
  let leave: () => void;
  const idle = () => vi.waitFor(() => expect(flow.get()).toMatchObject({ loading: false, busy: false }));

  beforeEach(async () => {
    flow = new FriendsFlow();
    leave = flow.follow();
    flow.setFocused(true);
    await idle();
  });
  afterEach(() => leave());

  it('makes friends of two who invite each other, once each has seen who it is', async () => {
    flow.type('Aki');
    await flow.invite();
    const { created, list } = flow.get();
    expect(list).toEqual({ publicName: 'Aki', inviteExpiresAt: created!.expiresAt, friends: [] });

    await signIn('ben@example.com');
    await vi.waitFor(() => expect(flow.get()).toMatchObject({ created: null, name: '', list: { publicName: '' } }));
    expect(flow.review('nonsense')).toBe(false);
    expect(flow.get().error).toBe('invalid_invite');
    flow.review(friendInviteUrl(created!.token)!);
    await vi.waitFor(() => expect(flow.get().preview).toEqual({ name: 'Aki', alreadyFriends: false }));
    flow.type('Ben');
    await flow.accept();
    await vi.waitFor(() => expect(flow.get().list?.friends).toEqual([{ id: expect.any(String), name: 'Aki' }]));
    expect([flow.get().notice, getPendingFriendInvite()]).toEqual(['success', null]);

    await flow.remove(flow.get().list!.friends[0]!.id);
    await vi.waitFor(() => expect(flow.get().list?.friends).toEqual([]));
    await expect(acceptFriendInvite(created!.token, 'Ben')).rejects.toMatchObject({ code: 'new_invite_required' });
  });

  it('does one thing at a time, and drops what came too late for its user', async () => {
    let answer: (() => void) | null = null;
    answerOnce(
      () =>
        new Promise((resolve) => {
          answer = () => resolve(httpReply(json({ token: TOKEN, expiresAt: 1 })) as never);
        }),
    );
    flow.type('Aki');
    const inviting = flow.invite();
    await vi.waitFor(() => expect(answer).not.toBeNull());
    const calls = request.mock.calls.length;
    await flow.saveName();
    expect(request.mock.calls.length).toBe(calls);
    await signIn('ben@example.com');
    answer!();
    await inviting;
    expect(flow.get().created).toBeNull();
  });

  it('keeps a typed name and the list while it loads anew, and no list that failed', async () => {
    flow.type('Aki');
    phone.setForeground(false);
    phone.setForeground(true);
    expect(flow.get()).toMatchObject({ loading: true, name: 'Aki', list: { friends: [] } });
    await idle();
    answerOnce(() => Promise.reject(new Error('no signal')));
    await flow.reload();
    expect(flow.get()).toMatchObject({ list: null, error: 'network', name: 'Aki' });
  });
});
