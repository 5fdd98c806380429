import { useMemo } from 'react';
import type { Box } from '@/core/geo';
import { type MapFixFreshness, mapFixDisplayFreshness, mapPositionDecision } from '@/recording/position/mapFix';
import { useLang } from '@/ui/hooks';
import { type MapPosition, useMapPosition } from './mapPosition';
import { type PositionLine, positionLine } from './positionLine';

/** The user's position as both map views draw it; `acc` is its radius in metres. */
export type MapViewFix = { lat: number; lon: number; acc: number };

/** The user's position on this terrain, and what there is to say of it. */
export function useShownPosition(
  box: Box | null,
  focused: boolean,
  centre: () => void,
): { fix: MapViewFix | null; fixFreshness: MapFixFreshness; line: PositionLine | null; nowMs: number; position: MapPosition } {
  const lang = useLang();
  const position = useMapPosition(focused);
  const decision = mapPositionDecision(position.fix, box, position.nowMs);
  const shown = decision.state === 'visible' ? decision : null;
  const fix = shown?.fix;
  return {
    fix: useMemo(() => (fix ? { lat: fix.lat, lon: fix.lon, acc: fix.accuracyM } : null), [fix]),
    fixFreshness: shown ? mapFixDisplayFreshness(shown.fix, shown.ageMs) : 'aging',
    line: positionLine(position, decision, centre, lang),
    nowMs: position.nowMs,
    position,
  };
}
