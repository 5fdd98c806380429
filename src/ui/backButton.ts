import { useEffect, useRef } from 'react';
import { onBack } from '@/platform/back';

/** Has the back button do `act` while `listening`. The newest listener hears it first, and the next one if it answers false. */
export function useBackButton(act: () => unknown, listening = true): void {
  const latest = useRef(act);
  latest.current = act;
  useEffect(() => {
    if (!listening) return;
    return onBack(() => latest.current() !== false);
  }, [listening]);
}
