import { useCallback, useMemo, useState } from 'react';
import { type MapRouteContext, type MapRouteSelection, readMapRouteContext } from './routeContext';

/** What a map view is told about routes, and what it reports. */
export type RouteHandoff = {
  /** Handed over by another screen and not applied yet. */
  routeContext: MapRouteContext | null;
  /** The route last selected in either view. */
  restoredRouteContext: MapRouteContext | null;
  onRouteSelectionChanged: (selection: MapRouteSelection | null) => void;
  onRouteContextApplied: (contextId: number) => void;
};

export function useRouteHandoff(areaId: string, params: unknown): RouteHandoff {
  const [appliedId, setAppliedId] = useState<number | null>(null);
  const [restoredRouteContext, setRestored] = useState<MapRouteContext | null>(null);
  const handedOver = useMemo(() => readMapRouteContext(params, areaId), [params, areaId]);
  const onRouteSelectionChanged = useCallback(
    (selection: MapRouteSelection | null) => setRestored(selection && { ...selection, areaId, contextId: 0 }),
    [areaId],
  );
  return {
    routeContext: handedOver?.contextId === appliedId ? null : handedOver,
    restoredRouteContext,
    onRouteSelectionChanged,
    onRouteContextApplied: setAppliedId,
  };
}
