import { useCallback, useEffect, useState } from 'react';
import type { BakedRun } from '@/core/route';
import { assetJson } from '@/terrain/terrainAssets';
import { type RouteHandoff, resolveMapRouteIndex } from './routeContext';

export type PeakRuns = {
  /** Null until it is known which routes the peak has. */
  runs: readonly BakedRun[] | null;
  selected: number | null;
  select: (index: number | null) => void;
};

/** The peak's routes and the selected one, which starts as the one that was handed over or selected before. */
export function usePeakRuns(areaId: string, handoff: RouteHandoff, onHandedOver?: () => void): PeakRuns {
  const { routeContext, restoredRouteContext, onRouteSelectionChanged, onRouteContextApplied } = handoff;
  const [runs, setRuns] = useState<readonly BakedRun[] | null>(null);
  const [selected, setSelected] = useState<number | null>(null);

  useEffect(() => {
    let wanted = true;
    assetJson(areaId, 'features.json').then((features) => {
      const served = (features as { runs?: unknown } | null)?.runs;
      if (wanted) setRuns(Array.isArray(served) ? served.map(soundRun) : []);
    });
    return () => {
      wanted = false;
      setRuns(null);
      setSelected(null);
    };
  }, [areaId]);

  const select = useCallback(
    (index: number | null) => {
      setSelected(index);
      onRouteSelectionChanged(index === null ? null : { routeIndex: index, routeName: runs?.[index]?.name ?? '' });
    },
    [runs, onRouteSelectionChanged],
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
    if (index !== null) {
      select(index);
      onHandedOver?.();
    }
    onRouteContextApplied(routeContext.contextId);
  }, [runs, routeContext, restoredRouteContext, select, onHandedOver, onRouteContextApplied]);

  return { runs, selected, select };
}

/** What is no point cannot be drawn. Slopes and aspects that no longer match the points are not used either. */
const soundRun = (run: BakedRun): BakedRun => ({ ...run, points: (run.points ?? []).filter(isPoint) });
const isPoint = (point: unknown): boolean => Array.isArray(point) && point.length >= 3 && point.every(Number.isFinite);
