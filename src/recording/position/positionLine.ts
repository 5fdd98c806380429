import { roundHalfUp } from '@/core/numbers';
import { type Lang, type LocalizedText, pickStr } from '@/core/text/text';
import { MAP_FIX_LIVE_MAX_AGE_MS, type MapFix, type MapPositionDecision } from '@/recording/position/mapFix';
import { POSITION } from './copy';
import { type MapPosition, wayToPosition } from './mapPosition';

/** What is said of the user's position, and what a press on it does. */
export type PositionLine = { label: string; warns?: boolean; action?: () => void };

/** Null while the permission is being read. `centre` moves the map to the position. */
export function positionLine(position: MapPosition, decision: MapPositionDecision, centre: () => void, lang: Lang): PositionLine | null {
  const t = (text: LocalizedText, figure = 0) => pickStr(text, lang).replace('{}', String(figure));
  switch (position.permission) {
    case 'checking':
      return null;
    case 'ask':
      return { label: t(POSITION.ask), action: wayToPosition(position) };
    case 'denied':
      return { label: t(POSITION.denied), warns: true, action: wayToPosition(position) };
    case 'error':
      return { label: t(POSITION.error), warns: true, action: wayToPosition(position) };
  }
  const accuracy = (metres: number) => `±${roundHalfUp(metres)}m`;
  switch (decision.state) {
    case 'none':
      return { label: t(POSITION.finding) };
    case 'stale':
      return { label: t(POSITION.stale), warns: true };
    case 'inaccurate':
      return { label: `${t(POSITION.inaccurate)} · ${accuracy(decision.accuracyM)}`, warns: true };
    case 'outside':
      return { label: t(POSITION.outside), warns: true };
    case 'visible': {
      const { fix, ageMs } = decision;
      const place = isCurrent(fix, ageMs) ? t(POSITION.current) : t(POSITION.lastKnown, Math.max(1, roundHalfUp(ageMs / 60_000)));
      return { label: [place, accuracy(fix.accuracyM), t(POSITION.centre)].join(' · '), action: centre };
    }
  }
}

const isCurrent = ({ source }: MapFix, ageMs: number): boolean => source !== 'cached' && ageMs < MAP_FIX_LIVE_MAX_AGE_MS;
