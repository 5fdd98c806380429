import { ORIGIN } from '@/backend/settings';
import { linkBelow } from '@/core/linkBelow';
import { valueStore } from '@/core/store';
import { activityNavigation } from '@/ui/appNavigation';
import { useLinkedScreen } from '@/ui/useLinkedScreen';

const TOKEN = /^[0-9a-f]{64}$/;

export type PendingFriendInvite = { token: string; requestId: number };

/** One invitation waits here, whichever way it came, until the user has looked at it. Never stored. */
const pending = valueStore<PendingFriendInvite | null>(null);
let received = 0;

export const getPendingFriendInvite = pending.get;
export const subscribeFriendInvite = pending.subscribe;
export const clearFriendInvite = () => pending.set(null);

export const friendInviteUrl = (token: string): string | null => (TOKEN.test(token) ? `${ORIGIN}/friends/#${token}` : null);

export function parseFriendInvite(text: unknown): string | null {
  if (typeof text !== 'string' || text.length > 256) return null;
  const link = linkBelow(ORIGIN, text);
  return link?.path === '/friends/' && TOKEN.test(link.fragment) ? link.fragment : null;
}

/** False, with nothing changed, when the text is no invitation. */
export function queueFriendInvite(text: string): boolean {
  const token = parseFriendInvite(text);
  if (token) pending.set({ token, requestId: ++received });
  return token !== null;
}

/** Turns invitation links into the pending invitation and opens the friends screen. */
export const useFriendLinks = () =>
  useLinkedScreen((url) =>
    queueFriendInvite(url) ? () => activityNavigation.navigate('Friends', { from: 'My', contextId: Date.now() }) : null,
  );
