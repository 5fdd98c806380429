import { ORIGIN } from '@/backend/settings';
import { linkBelow } from '@/core/linkBelow';
import { activityNavigation } from '@/ui/appNavigation';
import { useLinkedScreen } from '@/ui/useLinkedScreen';

const SHARED_TOUR = /^\/(?:community\/activity|open\/community)\/([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})\/$/i;

/** The id of the shared tour that a public link names, or null. */
export function parsePublicActivityLink(text: string | null): string | null {
  const link = text ? linkBelow(ORIGIN, text) : null;
  return (link && !link.fragment && SHARED_TOUR.exec(link.path)?.[1]) || null;
}

/** Opens the shared tour that a link names. */
export const useCommunityLinks = () =>
  useLinkedScreen((url) => {
    const activityId = parsePublicActivityLink(url);
    return activityId ? () => activityNavigation.navigate('PublicActivities', { activityId, from: 'My', contextId: Date.now() }) : null;
  });
