import { oldestWeatherFetchedAt, weatherAgeHours } from '@/conditions/fetchStamps';
import { dayGap, todayInJapan } from '@/core/calendar';
import type { PlanConditions, SavedPlan } from './tourPlan';

/** A saved plan keeps the forecast that it was saved with. From this age on it counts as stale. */
export const PLAN_STALE_H = 6;

export type PlanFreshness = {
  savedAgoH: number;
  /** Age of the oldest forecast behind the plan; null when it cannot be told. */
  forecastAgoH: number | null;
  /** Negative once the plan's day has passed in Japan. */
  dateDaysAway: number;
  stale: boolean;
};

/** `now` is ISO 8601. */
export function planFreshness({ plan, savedAt }: SavedPlan, now: string): PlanFreshness {
  const forecastAgoH = weatherAgeHours(forecastFetchedAt(plan.conditions, now), now);
  const today = todayInJapan(Date.parse(now));
  const dateDaysAway = dayGap(today, plan.meta.date.value);
  return {
    savedAgoH: weatherAgeHours(savedAt, now) ?? 0,
    forecastAgoH,
    dateDaysAway,
    stale: forecastAgoH === null || forecastAgoH >= PLAN_STALE_H || !(dateDaysAway >= 0),
  };
}

/** When the oldest forecast behind a plan was fetched; null when it cannot be told, or lies after `now`. */
export function forecastFetchedAt(conditions: PlanConditions, now?: string): string | null {
  const { scope, retrievalVersion, fetchedAt, hoursFetchedAt, modelFetchedAt, modelFetchedAts = [] } = conditions;
  const { newSnowCm, tMaxC, windKmh } = conditions;
  const isReliable = scope !== 'day' || retrievalVersion === 1;
  const hasModels = modelFetchedAt !== undefined || [newSnowCm, tMaxC, windKmh].some((figure) => (figure?.agreement?.n ?? 0) > 0);
  const stamps = [
    isReliable ? fetchedAt : null,
    ...(hoursFetchedAt ? [hoursFetchedAt] : []),
    ...(hasModels ? [modelFetchedAt, ...modelFetchedAts] : []),
  ];
  return oldestWeatherFetchedAt(stamps, now);
}
