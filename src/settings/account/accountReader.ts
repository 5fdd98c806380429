import type { AccountUser } from '@/backend/session';

export type AccountSnapshot = { user: AccountUser | null; loading: boolean; failed: boolean };

/**
 * Reads who is signed in, again and again, and never shows another person in passing: an account that comes without an
 * announced sign-in is a failure. `listener` hears of every change at once.
 */
export function createAccountReader(load: () => Promise<AccountUser | null>, listener: (snapshot: AccountSnapshot) => void) {
  let active = false;
  /** Whoever moves it on drops the loads under way. */
  let generation = 0;
  let snapshot: AccountSnapshot = { user: null, loading: true, failed: false };
  /** The id of the account to be expected, null for none; undefined as long as nothing is. */
  let pinned: string | null | undefined;

  function emit(changes: Partial<AccountSnapshot>) {
    snapshot = { ...snapshot, ...changes };
    listener(snapshot);
  }

  /** Gives the account when it is the expected one. */
  async function refresh(): Promise<AccountUser | null | undefined> {
    if (!active) return undefined;
    const own = ++generation;
    const isCurrent = () => active && own === generation;
    emit({ loading: true, failed: false });
    try {
      const user = await load();
      if (!isCurrent()) return undefined;
      const id = user?.id ?? null;
      if (pinned !== undefined && pinned !== id) {
        emit({ user: null, loading: false, failed: true });
        return undefined;
      }
      pinned = id;
      emit({ user, loading: false });
      return user;
    } catch {
      if (isCurrent()) emit({ loading: false, failed: true });
      return undefined;
    }
  }

  return {
    refresh,

    start() {
      active = true;
      return refresh();
    },

    stop() {
      active = false;
      generation += 1;
    },

    /** To be told of every new session by its user's id, null for an ended one; `refresh` follows. */
    authChanged(id: string | null) {
      generation += 1;
      const shown = snapshot.user;
      const isOther = pinned !== id || (shown !== null && shown.id !== id);
      pinned = id;
      if (isOther) emit({ user: null, failed: false, loading: active && id !== null });
    },
  };
}

export type AccountReader = ReturnType<typeof createAccountReader>;
