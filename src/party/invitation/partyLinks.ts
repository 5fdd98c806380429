import { useCallback, useRef, useState } from 'react';
import { ORIGIN } from '@/backend/settings';
import { linkBelow } from '@/core/linkBelow';
import { useIncomingLinks } from '@/ui/useIncomingLinks';
import { validateCode } from './partyCode';

const PATHS = /^(?:\/ja|\/zh-Hant)?\/buddy\/?$/;

export type BuddyInviteLink = { code: string; requestId: number };

/** The code travels behind the "#", so that it never reaches a web server. */
export function buddyInviteUrl(text: string): string | null {
  const code = validateCode(text);
  return code && `${ORIGIN}/buddy/#${code}`;
}

export function parseBuddyInvite(text: unknown): string | null {
  if (typeof text !== 'string' || text.length > 256) return null;
  const link = linkBelow(ORIGIN, text);
  if (!link || !PATHS.test(link.path)) return null;
  try {
    return validateCode(decodeURIComponent(link.fragment));
  } catch {
    return null;
  }
}

/** The party invitation that waits to be opened. Each has a number of its own, so that the same link opens again. */
export function useBuddyLinks(): { invite: BuddyInviteLink | null; clear: () => void } {
  const [invite, setInvite] = useState<BuddyInviteLink | null>(null);
  const received = useRef(0);
  useIncomingLinks((url) => {
    const code = parseBuddyInvite(url);
    if (code) setInvite({ code, requestId: ++received.current });
  });
  return { invite, clear: useCallback(() => setInvite(null), []) };
}
