import { dayGap } from '@/core/calendar';
import { type Freshness, freshness } from '@/core/freshness';
import { type PlanCell, planCell, type TourPlan } from './tourPlan';
import type { TourPlanInput } from './tourPlanInput';

type Wording = {
  undated: string;
  unset: { danger: string; rose: string };
  /** Of an earlier day, with the days from the entry to the day of the tour. */
  stale(asOf: string, days: number): string;
  source: string;
};

const FROM_BULLETIN: Wording = {
  undated: "we do not know which day this was transcribed — it may not be today's bulletin",
  unset: {
    danger: "not set — transcribe today's rating from the official bulletin",
    rose: 'not set — transcribe the aspect×elevation rose from the bulletin',
  },
  stale: (asOf, days) => `transcribed ${asOf}, ${days} day(s) before this plan's date — NOT today's bulletin`,
  source: 'user (from official bulletin)',
};
const OWN_ENTRY: Wording = {
  undated: 'we do not know when this user-entered value was recorded — no authoritative bulletin covers this mountain',
  unset: {
    danger: 'not set — no authoritative avalanche rating covers this mountain',
    rose: 'not set — no authoritative bulletin rose covers this mountain',
  },
  stale: (asOf, days) =>
    `entered ${asOf}, ${days} day(s) before this plan's date — not attributable to an authoritative bulletin for this mountain`,
  source: 'user entry (no authoritative bulletin coverage)',
};

/** The danger level and the rose as the user entered them. `covered`: an avalanche bulletin exists for the peak. */
export function transcripts(
  { danger, dangerAsOf, rose, roseAsOf, todayJst, date }: TourPlanInput,
  covered: boolean,
): Pick<TourPlan, 'danger' | 'rose' | 'transcriptAge'> {
  const wording = covered ? FROM_BULLETIN : OWN_ENTRY;
  const age = { danger: freshness('transcript', dangerAsOf, todayJst), rose: freshness('transcript', roseAsOf, todayJst) };
  const cell = <Value>(name: 'danger' | 'rose', value: Value, isSet: boolean): PlanCell<Value> =>
    planCell('human', wording.source, value, isSet ? ageNote(age[name], date, wording) : wording.unset[name]);
  return { danger: cell('danger', danger, danger > 0), rose: cell('rose', rose, rose !== null), transcriptAge: age };
}

function ageNote({ asOf, stale, unknown }: Freshness, planDate: string, wording: Wording): string | null {
  if (unknown || asOf === null) return wording.undated;
  return stale ? wording.stale(asOf, dayGap(asOf, planDate)) : null;
}
