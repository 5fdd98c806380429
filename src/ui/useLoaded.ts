import { useCallback, useEffect, useState } from 'react';

type Outcome<Value> = { value: Value | null; error: unknown };

/** Neither value nor error: it is being loaded. */
export type Loaded<Value> = Outcome<Value> & { reload: () => void };

const NOTHING = { value: null, error: null };

/**
 * What `load` brings. Another `load` starts anew and drops a late answer of the one before; null loads nothing. Keep it the same
 * function, by `useCallback`, for as long as it loads the same thing.
 */
export function useLoaded<Value>(load: (() => Promise<Value>) | null): Loaded<Value> {
  const [outcome, setOutcome] = useState<Outcome<Value>>(NOTHING);
  const [attempt, setAttempt] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: every new attempt loads again
  useEffect(() => {
    if (!load) return;
    let wanted = true;
    load().then(
      (value) => wanted && setOutcome({ value, error: null }),
      (error) => wanted && setOutcome({ value: null, error }),
    );
    return () => {
      wanted = false;
      setOutcome(NOTHING);
    };
  }, [load, attempt]);

  return { ...outcome, reload: useCallback(() => setAttempt((last) => last + 1), []) };
}
