import { useEffect, useRef } from 'react';
import { onBack } from '@/platform/back';

/** Has the back button do `act` while `listening`. The newest listener alone hears it. */
export function useBackButton(act: () => void, listening = true): void {
  const latest = useRef(act);
  latest.current = act;
  useEffect(() => {
    if (!listening) return;
    return onBack(() => {
      latest.current();
      return true;
    });
  }, [listening]);
}
