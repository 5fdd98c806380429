import { roundHalfUp } from '@/core/numbers';
import { type Lang, sayIn } from '@/core/text/text';
import { MAP_FIX_LIVE_MAX_AGE_MS, type MapFix, type MapPositionDecision } from '@/recording/position/mapFix';
import { POSITION } from './copy';
import { isRough, type MapPosition, wayToPosition } from './mapPosition';

/** What is said of the user's position, and what a press on it does. */
export type PositionLine = { label: string; warns?: boolean; action?: () => void };

/** Null while the permission is being read. `centre` moves the map to the position. */
export function positionLine(position: MapPosition, decision: MapPositionDecision, centre: () => void, lang: Lang): PositionLine | null {
  const say = sayIn(lang);
  switch (position.permission) {
    case 'checking':
      return null;
    case 'ask':
      return { label: say(POSITION.ask), action: wayToPosition(position) };
    case 'denied':
      return { label: say(POSITION.denied), warns: true, action: wayToPosition(position) };
    case 'error':
      return { label: say(POSITION.error), warns: true, action: wayToPosition(position) };
  }
  if (isRough(position)) return { label: say(POSITION.rough), warns: true, action: wayToPosition(position) };
  const accuracy = (metres: number) => `±${roundHalfUp(metres)}m`;
  switch (decision.state) {
    case 'none':
      return { label: say(POSITION.finding) };
    case 'stale':
      return { label: say(POSITION.stale), warns: true };
    case 'inaccurate':
      return { label: `${say(POSITION.inaccurate)} · ${accuracy(decision.accuracyM)}`, warns: true };
    case 'outside':
      return { label: say(POSITION.outside), warns: true };
    case 'visible': {
      const { fix, ageMs } = decision;
      const place = isCurrent(fix, ageMs) ? say(POSITION.current) : say(POSITION.lastKnown, Math.max(1, roundHalfUp(ageMs / 60_000)));
      return { label: [place, accuracy(fix.accuracyM), say(POSITION.centre)].join(' · '), action: centre };
    }
  }
}

const isCurrent = ({ source }: MapFix, ageMs: number): boolean => source !== 'cached' && ageMs < MAP_FIX_LIVE_MAX_AGE_MS;
