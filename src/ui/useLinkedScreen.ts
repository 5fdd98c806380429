import { useCallback, useRef } from 'react';
import { activityNavigation } from './appNavigation';
import { useIncomingLinks } from './useIncomingLinks';

type LinkedScreen = { route: string; params?: Record<string, unknown> };

/**
 * Opens the screen that the latest link of one kind leads to, at once or as soon as the navigation is ready: the root then
 * calls `open`. `screenOf` gives null for every other link.
 */
export function useLinkedScreen(screenOf: (url: string) => LinkedScreen | null): { open: () => void } {
  const held = useRef<LinkedScreen | null>(null);
  const open = useCallback(() => {
    if (!held.current || !activityNavigation.isReady()) return;
    const { route, params } = held.current;
    held.current = null;
    activityNavigation.navigate(route, { ...params, from: 'My', contextId: Date.now() });
  }, []);
  useIncomingLinks((url) => {
    const screen = screenOf(url);
    if (!screen) return;
    held.current = screen;
    open();
  });
  return { open };
}
