import { expect, it } from 'vitest';
import { buildTourPlan } from './buildTourPlan';
import { TODAYS_INPUT, TOMORROWS_INPUT } from './examplePlans';
import { planFreshness } from './planFreshness';
import type { PlanConditions } from './tourPlan';

const TOMORROWS_PLAN = buildTourPlan(TOMORROWS_INPUT);
const saved = (changes: Partial<PlanConditions> = {}, plan = TOMORROWS_PLAN) => ({
  plan: { ...plan, conditions: { ...plan.conditions, ...changes } },
  savedAt: '2027-01-15T02:00:00.000Z',
});

it('grows stale with the oldest forecast behind the plan', () => {
  expect(planFreshness(saved(), '2027-01-15T07:14:00.000Z')).toEqual({ savedAgoH: 5.2, forecastAgoH: 5.9, dateDaysAway: 1, stale: false });
  expect(planFreshness(saved(), '2027-01-15T07:20:04.000Z')).toMatchObject({ forecastAgoH: 6, stale: true });
  const yesterday = '2027-01-14T20:20:00.000Z';
  for (const older of [{ modelFetchedAts: [yesterday] }, { hoursFetchedAt: yesterday }]) {
    expect(planFreshness(saved(older), '2027-01-15T02:20:00.000Z')).toMatchObject({ forecastAgoH: 6, stale: true });
  }
  expect(planFreshness(saved({ hoursFetchedAt: null }), '2027-01-15T02:20:00.000Z').stale).toBe(false);
});

it.each<[string, Partial<PlanConditions>, string]>([
  ['has no forecast', { fetchedAt: null }, '2027-01-15T02:00:00.000Z'],
  ['comes from a version with other stamps', { retrievalVersion: undefined }, '2027-01-15T02:00:00.000Z'],
  ['was fetched after now', {}, '2027-01-15T01:00:00.000Z'],
])('is stale when it %s', (_, changes, now) => {
  expect(planFreshness(saved(changes), now)).toMatchObject({ forecastAgoH: null, stale: true });
});

it('has passed on the next morning in Japan, whatever the date in London', () => {
  const yesterdays = saved({}, buildTourPlan(TODAYS_INPUT));
  expect(planFreshness(yesterdays, '2027-01-15T14:59:00.000Z').dateDaysAway).toBe(0);
  expect(planFreshness(yesterdays, '2027-01-15T21:00:00.000Z')).toMatchObject({ dateDaysAway: -1, stale: true });
});
