import { useMemo } from 'react';
import { flatDistanceM } from '@/core/geo';
import { type PlanLinePoint, routeLonLat } from '@/core/routeLine';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import type { RouteHandoff } from '@/ui/routeContext';
import { type PeakRuns, usePeakRuns } from '../views/usePeakRuns';

/** A route of the peak; its place in the list is its index everywhere. One with fewer than two points cannot be drawn. */
export type FieldRoute = { name?: string; line: PlanLinePoint[] };

/** The peak's routes as lines on the flat map. */
export function useFieldRoutes(
  { id, bbox, metric, ele: [lowestM] }: TerrainMeta,
  handoff: RouteHandoff,
): Omit<PeakRuns, 'runs'> & { routes: readonly FieldRoute[] } {
  const { runs, selected, select } = usePeakRuns(id, handoff);
  const routes = useMemo(
    () => (runs ?? []).map(({ name, points }) => ({ name, line: routeLonLat(points, bbox, metric, lowestM) })),
    [runs, bbox, metric, lowestM],
  );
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
