import { useCallback, useMemo, useState } from 'react';

/**
 * A route on its way between the Trips screens and the map, as it travels in navigation parameters. Every tap gives it a
 * new `contextId`, so that the same route can be handed over twice.
 */
export type MapRouteContext = { areaId: string; routeIndex: number; routeName: string; contextId: number; planDate?: string };

/** The route selected in a map view; the name is empty for a route without one. */
export type MapRouteSelection = Pick<MapRouteContext, 'routeIndex' | 'routeName'>;

/** The route that the parameters hand to a peak's screen; null without one, or when it belongs to another peak. */
export function readMapRouteContext(params: Partial<MapRouteContext> | undefined, areaId: string): MapRouteContext | null {
  const { routeIndex, routeName, contextId, planDate } = params ?? {};
  if (params?.areaId !== areaId || routeIndex === undefined || !routeName?.trim() || contextId === undefined) return null;
  return { areaId, routeIndex, routeName, contextId, planDate };
}

/** Where the route stands among the peak's runs. Its name counts for more than its place, which a new bake may change. */
export function resolveMapRouteIndex({ routeIndex, routeName }: MapRouteSelection, runs: readonly { name?: string }[]): number | null {
  if (runs[routeIndex]?.name === routeName) return routeIndex;
  const [found, another] = runs.flatMap(({ name }, index) => (name === routeName ? [index] : []));
  return found !== undefined && another === undefined ? found : null;
}

/** What a map view is told about routes, and what it reports. */
export type RouteHandoff = {
  /** Handed over by another screen and not applied yet. */
  routeContext: MapRouteContext | null;
  /** The route last selected in either view. */
  restoredRouteContext: MapRouteContext | null;
  onRouteSelectionChanged: (selection: MapRouteSelection | null) => void;
  onRouteContextApplied: (contextId: number) => void;
};

export function useRouteHandoff(areaId: string, params: Partial<MapRouteContext> | undefined): RouteHandoff {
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
