import { useEffect, useMemo } from 'react';
import { useStore } from '@/ui/hooks';
import type { MapRouteContext } from '@/ui/routeContext';
import { createTripDraft, type ShownDraft } from './tripDraft';

export type TripTimingHandle = ShownDraft & Pick<ReturnType<typeof createTripDraft>, 'update' | 'leavePast' | 'reset' | 'retry'>;

/** The peak's draft, with the route that another screen handed over. */
export function useTripTiming(areaId: string, handoff: MapRouteContext | null = null): TripTimingHandle {
  // biome-ignore lint/correctness/useExhaustiveDependencies: a hand-off is applied once, when the draft is read
  const draft = useMemo(() => createTripDraft(areaId, handoff), [areaId]);
  const shown = useStore(draft);
  useEffect(() => draft.open(), [draft]);
  const { update, leavePast, reset, retry } = draft;
  return { ...shown, update, leavePast, reset, retry };
}
