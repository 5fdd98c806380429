import { useEffect, useRef } from 'react';
import { onBack } from '@/platform/back';

/** Closes a modal with the back button. On the phone the modal hears it by itself, in a browser it does not. */
export function useModalBack(onClose: () => void, visible = true): void {
  const latest = useRef(onClose);
  latest.current = onClose;
  useEffect(() => {
    if (!visible) return;
    return onBack(() => {
      latest.current();
      return true;
    });
  }, [visible]);
}
