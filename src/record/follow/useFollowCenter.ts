import { useMemo } from 'react';
import { WORLD } from '@/core/geo';
import { MAP_FIX_LIVE_MAX_AGE_MS, mapFixDisplayFreshness, mapPositionDecision } from '@/recording/position/mapFix';
import type { MapPosition } from '@/recording/position/mapPosition';
import type { FollowMapCenter } from './followOverlays';

/** The position as the follow map shows it; null without one of the last minute. */
export function useFollowCenter({ fix, nowMs }: MapPosition): FollowMapCenter | null {
  const decision = mapPositionDecision(fix, WORLD, nowMs);
  const shown = decision.state === 'visible' && decision.ageMs < MAP_FIX_LIVE_MAX_AGE_MS ? decision : null;
  const freshness = shown && mapFixDisplayFreshness(shown.fix, shown.ageMs);
  return useMemo(() => (freshness && fix ? { lon: fix.lon, lat: fix.lat, accM: fix.accuracyM, freshness } : null), [fix, freshness]);
}
