import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { backendClient } from '@/backend/client';
import { type AccountUser, currentUser } from '@/backend/session';
import { type AccountSnapshot, createAccountReader } from './accountReader';

export type VerifiedAccount = AccountSnapshot & {
  /** As the phone remembers it, also where the backend cannot be asked. */
  isSignedIn: boolean;
  reload: () => Promise<AccountUser | null | undefined>;
};

/** Who is signed in, as the backend says whenever the screen comes to the front. */
export function useVerifiedAccount(): VerifiedAccount {
  const [snapshot, setSnapshot] = useState<AccountSnapshot>({ user: null, loading: true, failed: false });
  const [isSignedIn, setSignedIn] = useState(false);
  const [reader] = useState(() => createAccountReader(currentUser, setSnapshot));
  const focused = useIsFocused();

  useEffect(() => {
    let next: ReturnType<typeof setTimeout> | undefined;
    const undo = backendClient.onAuthEvent((_, session) => {
      setSignedIn(session !== null && !session.user.is_anonymous);
      reader.authChanged(session?.user.id ?? null);
      // Not from within the event: whoever caused it still holds the session.
      clearTimeout(next);
      next = setTimeout(reader.refresh, 0);
    });
    return () => {
      undo();
      clearTimeout(next);
    };
  }, [reader]);

  useEffect(() => {
    if (!focused) return;
    void reader.start();
    return reader.stop;
  }, [reader, focused]);

  return { ...snapshot, isSignedIn, reload: reader.refresh };
}
