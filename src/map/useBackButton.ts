import { useEffect, useRef } from 'react';
import { onBack } from '@/platform/back';

/** While `active`, the phone's back button does this and nothing else. What became active last comes first. */
export function useBackButton(active: boolean, close: () => void): void {
  const latest = useRef(close);
  latest.current = close;
  useEffect(() => {
    if (!active) return;
    return onBack(() => {
      latest.current();
      return true;
    });
  }, [active]);
}
