import { useCallback, useRef } from 'react';
import { activityNavigation } from './appNavigation';
import { useIncomingLinks } from './useIncomingLinks';

/**
 * Opens the screen that the latest link of one kind leads to, at once or as soon as the navigation is ready: the root then
 * calls `open`. `wayTo` gives null for every other link.
 */
export function useLinkedScreen(wayTo: (url: string) => (() => void) | null): { open: () => void } {
  const held = useRef<(() => void) | null>(null);
  const open = useCallback(() => {
    if (!held.current || !activityNavigation.isReady()) return;
    const go = held.current;
    held.current = null;
    go();
  }, []);
  useIncomingLinks((url) => {
    const go = wayTo(url);
    if (!go) return;
    held.current = go;
    open();
  });
  return { open };
}
