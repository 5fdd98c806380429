import { dayGap } from '@/core/calendar';

/** A plan's day that has passed becomes today. */
export const effectivePlanDate = (date: string, today: string): { date: string; reset: boolean } =>
  date < today ? { date: today, reset: true } : { date, reset: false };

export const planDateSelection = <Day extends { date: string }>(
  date: string,
  days: readonly Day[],
  today: string,
): { date: string; isToday: boolean; forecast: Day | null } => ({
  date,
  isToday: date === today,
  forecast: days.find((day) => day.date === date) ?? null,
});

/** Whole days from the base to the date. */
export const relativePlanDay = (date: string, base: string): number => dayGap(base, date);

/** The air now tells of a plan for today only, and no longer after midnight when it was asked for the day before. */
export const currentWeatherMatchesPlan = (date: string, requestedOn: string | null, today: string): boolean =>
  date === today && requestedOn === today;

/** "02/07" for 2026-02-07. */
export const monthDay = (date: string): string => date.slice(5, 10).replace('-', '/');
