import type { CloudDay } from '@/conditions/clouds';
import { ensembleForDate, type ModelAgreement, type ModelDays } from '@/conditions/weatherModels';
import { dayGap } from '@/core/calendar';
import { daylightBudget } from '@/plan/time/daylight';
import type { TimeEstimate } from '@/plan/time/pace';

const FIGURES = [
  { name: 'snow', agreement: 'newSnow' },
  { name: 'temp', agreement: 'tMax' },
  { name: 'wind', agreement: 'windMax' },
] as const;

export type DivergentFigure = (typeof FIGURES)[number]['name'];

export type OutlookDay = {
  date: string;
  daysAway: number;
  daylightH: number | null;
  marginH: number | null;
  newSnow: ModelAgreement | null;
  windMax: ModelAgreement | null;
  tMax: ModelAgreement | null;
  /** The figures that the models disagree on. */
  divergent: DivergentFigure[];
  /** Too far ahead for the high-resolution model. */
  coarse: boolean;
};

/** The forecast days as the calendar has them: they are never ranked. */
export type PlanOutlook = { days: OutlookDay[]; divergentDays: number; coarseFromDay: number | null };

/** `daysAway` counts from `baseDate`, or from the first date when that is empty. */
export function planOutlook(
  baseDate: string,
  dates: readonly string[],
  models: ModelDays | null,
  sunDays: readonly CloudDay[],
  estimate: TimeEstimate | null,
): PlanOutlook | null {
  const ordered = [...new Set(dates)].filter((date) => date !== '').sort();
  if (ordered.length < 2) return null;
  const days = ordered.map((date): OutlookDay => {
    const ensemble = models && ensembleForDate(models, date);
    const sunDay = sunDays.find((day) => day.date === date);
    const budget = daylightBudget(sunDay ?? null, estimate);
    return {
      date,
      daysAway: dayGap(baseDate || ordered[0]!, date),
      daylightH: budget?.daylightH ?? null,
      marginH: budget?.marginH ?? null,
      newSnow: ensemble?.newSnow ?? null,
      windMax: ensemble?.windMax ?? null,
      tMax: ensemble?.tMax ?? null,
      divergent: FIGURES.filter(({ agreement }) => ensemble?.[agreement].agreement === 'diverge').map(({ name }) => name),
      coarse: sunDay?.coarse ?? false,
    };
  });
  return {
    days,
    divergentDays: days.filter(({ divergent }) => divergent.length > 0).length,
    coarseFromDay: days.find(({ coarse }) => coarse)?.daysAway ?? null,
  };
}
