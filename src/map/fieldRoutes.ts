import { useCallback, useEffect, useMemo, useState } from 'react';
import { flatDistanceM } from '@/core/geo';
import { type PlanLinePoint, routeLonLat } from '@/core/routeLine';
import { assetJson } from '@/terrain/terrainAssets';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import { type RouteHandoff, resolveMapRouteIndex } from './routeContext';

/** A route of the peak; its place in the list is its index everywhere. One with fewer than two points cannot be drawn. */
export type FieldRoute = { name?: string; line: PlanLinePoint[] };

type Run = { name?: string; points?: number[][] };

/** The peak's routes and the selected one, which starts as the one that was handed over or selected before. */
export function useFieldRoutes(
  { id: areaId, bbox, metric, ele: [lowestM] }: TerrainMeta,
  { routeContext, restoredRouteContext, onRouteSelectionChanged, onRouteContextApplied }: RouteHandoff,
): { routes: readonly FieldRoute[]; selected: number | null; select: (index: number | null) => void } {
  /** Null until it is known which routes the peak has. */
  const [runs, setRuns] = useState<readonly Run[] | null>(null);
  const [selected, setSelected] = useState<number | null>(null);

  useEffect(() => {
    let wanted = true;
    assetJson(areaId, 'features.json').then((features) => {
      const served = (features as { runs?: unknown } | null)?.runs;
      if (wanted) setRuns(Array.isArray(served) ? served : []);
    });
    return () => {
      wanted = false;
      setRuns(null);
      setSelected(null);
    };
  }, [areaId]);

  const routes = useMemo(
    () => (runs ?? []).map(({ name, points }) => ({ name, line: routeLonLat(points ?? [], bbox, metric, lowestM) })),
    [runs, bbox, metric, lowestM],
  );

  const select = useCallback(
    (index: number | null) => {
      setSelected(index);
      onRouteSelectionChanged(index === null ? null : { routeIndex: index, routeName: routes[index]?.name ?? '' });
    },
    [routes, onRouteSelectionChanged],
  );

  useEffect(() => {
    const context = routeContext ?? restoredRouteContext;
    if (!runs || !context) return;
    const index = resolveMapRouteIndex(context, runs);
    if (!routeContext) {
      if (index !== null) setSelected(index);
      return;
    }
    // The selection first: once the context counts as applied, the route selected before it would come back.
    if (index !== null) select(index);
    onRouteContextApplied(routeContext.contextId);
  }, [runs, routeContext, restoredRouteContext, select, onRouteContextApplied]);

  return { routes, selected, select };
}

const REACH_AT_ZOOM_10_M = 2400;
const LEAST_REACH_M = 30;

/** The route that a tap means: the one with the nearest point, when that lies within about 45 pixels. */
export function nearestRoute(routes: readonly FieldRoute[], lat: number, lon: number, zoom: number): number | null {
  let nearest: number | null = null;
  let nearestM = Number.POSITIVE_INFINITY;
  routes.forEach(({ line }, index) => {
    for (const point of line) {
      const distanceM = flatDistanceM(lat, lon, point.lat, point.lon);
      if (distanceM >= nearestM) continue;
      nearest = index;
      nearestM = distanceM;
    }
  });
  return nearestM <= Math.max(LEAST_REACH_M, REACH_AT_ZOOM_10_M / 2 ** Math.max(0, zoom - 10)) ? nearest : null;
}
