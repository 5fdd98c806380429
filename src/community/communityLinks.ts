import { useCallback, useRef } from 'react';
import { ORIGIN } from '@/backend/settings';
import { linkBelow } from '@/core/appLinks';
import { activityNavigation } from '@/ui/appNavigation';
import { useIncomingLinks } from '@/ui/useIncomingLinks';

const SHARED_TOUR = /^\/(?:community\/activity|open\/community)\/([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})\/$/i;

/** The id of the shared tour that a public link names, or null. */
export function parsePublicActivityLink(text: string | null): string | null {
  const link = text ? linkBelow(ORIGIN, text) : null;
  return (link && !link.fragment && SHARED_TOUR.exec(link.path)?.[1]) || null;
}

/** Opens the shared tour of the latest link as soon as the navigation is ready. */
export function useCommunityLinks(): { open: () => void } {
  const activityId = useRef<string | null>(null);
  const open = useCallback(() => {
    if (!activityId.current || !activityNavigation.isReady()) return;
    const opened = activityId.current;
    activityId.current = null;
    activityNavigation.navigate('PublicActivities', { activityId: opened, from: 'My', contextId: Date.now() });
  }, []);
  useIncomingLinks((url) => {
    const linked = parsePublicActivityLink(url);
    if (!linked) return;
    activityId.current = linked;
    open();
  });
  return { open };
}
