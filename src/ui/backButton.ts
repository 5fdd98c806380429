import { useEffect, useRef } from 'react';
import { onBack } from '@/platform/back';

/** What a listener answers that has nothing to do. */
export const PASS_ON = Symbol('pass on');

/** Has the back button do `act` while `listening`. The newest listener hears it first, and the next one if it answers `PASS_ON`. */
export function useBackButton(act: () => unknown, listening = true): void {
  const latest = useRef(act);
  latest.current = act;
  useEffect(() => {
    if (!listening) return;
    return onBack(() => latest.current() !== PASS_ON);
  }, [listening]);
}
