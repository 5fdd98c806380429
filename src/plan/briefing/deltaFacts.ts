import { compass8 } from '@/conditions/wind';
import { fmtClock } from '@/core/calendar';
import type { PlanDelta, PlanDeltaItem, PlanDeltaKey } from '@/plan/tourPlan';
import { listed } from './lines';

const LABEL: Record<PlanDeltaKey, string> = {
  newSnow: 'new snow',
  fallen24: 'snow fallen in the past 24 h',
  depth: 'snow depth',
  temp: 'temperature',
  tMax: "the day's max temperature",
  tMin: "the day's min temperature",
  wind: 'wind',
  windDir: 'wind direction',
  gust: 'gust',
  freezing: 'freezing level',
  winSnow: 'snow inside the tour window',
  winWind: 'strongest wind inside the tour window',
  winCloud: 'hours the summit sits in cloud inside the window',
  danger: 'the avalanche danger THE USER transcribed',
  rose: 'rose cells THE USER flagged',
  paceRate: "the climbing rate the hours are computed at (the user's own choice)",
  start: 'the departure THE USER chose',
};

/** What differs from the saved plan. `covered`: an avalanche bulletin exists for the peak. */
export function deltaLine(delta: PlanDelta | null, covered: boolean): string | null {
  if (!delta) return null;
  const { comparable, reason, sameForecast, items, compared, unavailable, scopeChanged, windowMoved, routeChanged, savedRoute, nowRoute } =
    delta;
  if (!comparable) {
    const what = reason === 'other-peak' ? 'PEAK' : 'DATE';
    return `the saved plan on the shelf is for a different ${what}, so nothing at all was compared — say that plainly and never present it as "no changes"`;
  }
  const differing = items.filter(({ was, now }) => was !== null && now !== null).length;
  const end = covered ? 'the bulletin may have been re-issued since' : 'no authoritative bulletin covers this mountain';
  return listed([
    sameForecast &&
      'both plans rest on the SAME forecast download, so the forecast numbers cannot possibly differ — say that, never "nothing changed"',
    ...items.map((item) => deltaItemText(item, covered)),
    `${compared} number(s) were compared at the precision they were shown, ${differing} of them differ`,
    scopeChanged &&
      "the two snapshots hold DIFFERENT weather quantities (the saved one held the day's max/min, this one holds the current instant), so the conditions rows were deliberately not compared",
    windowMoved &&
      "the tour window itself moved, so the window's own snow/wind/cloud were not compared — that difference would be the window sliding, not the forecast",
    routeChanged &&
      `a different route is selected now (${savedRoute ?? 'none'} → ${nowRoute ?? 'none'}), so the terrain, sun and return figures belong to another line entirely`,
    unavailable > 0 && `${unavailable} field(s) exist in only one of the two snapshots`,
    items.length === 0 &&
      'NOTHING among the compared numbers differs — say only that the model is repeating what it said then; do NOT say the plan still holds, is confirmed, or that it is fine to go',
    `A NUMBER MOVING IS NOT THE DAY GETTING WORSE AND A NUMBER MOVING BACK IS NOT IT GETTING BETTER: never call any of this an improvement, a deterioration, reassuring or concerning, and never turn it into advice to go, to postpone or to reconsider. None of these numbers describe the snowpack, and ${end}`,
    'AND NONE OF THIS IS A MODEL DISAGREEMENT: it is the SAME forecast revising ITSELF since the saved snapshot — if you mention any of it, say it is compared with the plan the user saved',
  ]);
}

export const deltaItemText = (item: PlanDeltaItem, covered: boolean): string =>
  `${LABEL[item.key]} ${valueText(item.was, item)} → ${valueText(item.now, item)}${remark(item, covered)}`;

function valueText(value: number | null, { kind, key, unit }: PlanDeltaItem): string {
  if (value === null) return 'not held';
  if (kind === 'dir') return compass8(value) ?? '';
  return key === 'start' ? fmtClock(value) : listed([String(value), unit], ' ');
}

function remark({ was, now, kind, diff }: PlanDeltaItem, covered: boolean): string {
  if (was === null || now === null) {
    return ' (present in only ONE snapshot — a gap in what we were given, NOT a change on the mountain)';
  }
  if (kind === 'level') {
    return covered
      ? ' (an ordinal rating the USER transcribed from the bulletin, not our detection — never express it as a difference)'
      : ' (an ordinal rating the USER entered; no authoritative bulletin covers this mountain and it is not our detection — never express it as a difference)';
  }
  return diff === null ? '' : ` (${diff > 0 ? '+' : ''}${diff})`;
}
