import { beforeEach, expect, it, vi } from 'vitest';
import {
  beginAccountDataOperation,
  beginAccountDeletionBarrier,
  canCommitAccountDataOperation,
  cancelAccountDeletionBarrier,
} from '@/core/account/accountData';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import { buildTourPlan } from './buildTourPlan';
import { TOMORROWS_INPUT } from './examplePlans';
import { createSavedPlanShelf, planKey, SAVED_PLANS_KEY } from './savedPlans';
import type { SavedPlan } from './tourPlan';
import type { TourPlanInput } from './tourPlanInput';

const planOn = (date: string, changes: Partial<TourPlanInput> = {}) => buildTourPlan({ ...TOMORROWS_INPUT, ...changes, date });
const [MONDAY, TUESDAY] = [planOn('2027-01-18'), planOn('2027-01-19')] as const;
const NOW = '2027-01-15T10:00:00.000Z';

/** The shelf as it is after a start of the app. */
function startedShelf() {
  const changed = vi.fn<(plans: readonly SavedPlan[]) => void>();
  const shelf = createSavedPlanShelf({
    storage: keyValue,
    begin: beginAccountDataOperation,
    valid: canCommitAccountDataOperation,
    changed,
  });
  return { ...shelf, changed, dates: () => (changed.mock.lastCall?.[0] ?? []).map(({ plan }) => plan.meta.date.value.slice(-2)).join(' ') };
}

beforeEach(() => keyValue.remove(SAVED_PLANS_KEY));

it('keeps the last eight plans, one a day, over a restart', async () => {
  const shelf = startedShelf();
  for (let day = 10; day < 20; day++) await shelf.save(planOn(`2027-01-${day}`), NOW);
  expect(shelf.dates()).toBe('19 18 17 16 15 14 13 12');
  const later = '2027-01-16T10:00:00.000Z';
  const compared = planOn('2027-01-15', { savedPlan: { plan: planOn('2027-01-15'), savedAt: NOW } });
  expect(compared.delta).not.toBeNull();
  await shelf.save(compared, later);
  await shelf.remove(planKey(MONDAY));
  await shelf.remove('no such plan');

  const restarted = startedShelf();
  expect(await restarted.hydrate()).toBe('saved');
  expect(restarted.dates()).toBe('15 19 17 16 14 13 12');
  expect(restarted.changed.mock.lastCall![0][0]).toEqual({ savedAt: later, plan: { ...compared, delta: null } });
});

it('keeps what it has when the storage is full', async () => {
  const shelf = startedShelf();
  await shelf.save(MONDAY, NOW);
  failOnce('keyValue.set');
  expect(await shelf.save(TUESDAY, NOW)).toBe('failed');
  expect(shelf.dates()).toBe('18');
  expect(await shelf.save(TUESDAY, NOW)).toBe('saved');
  expect(shelf.dates()).toBe('19 18');
});

it.each(['[{', '{}', '[null]', JSON.stringify([{ plan: MONDAY }])])('never writes over plans that it cannot read: %.9s', async (stored) => {
  await keyValue.set(SAVED_PLANS_KEY, stored);
  const shelf = startedShelf();
  expect([await shelf.hydrate(), await shelf.save(MONDAY, NOW), await shelf.remove(planKey(MONDAY))]).toEqual([
    'failed',
    'failed',
    'failed',
  ]);
  expect(await keyValue.get(SAVED_PLANS_KEY)).toBe(stored);
  expect(shelf.changed).not.toHaveBeenCalled();
});

it('drops what was called before the account was deleted, however late it would run', async () => {
  const shelf = startedShelf();
  const outcomes = [shelf.save(MONDAY, NOW), shelf.save(TUESDAY, NOW)];
  beginAccountDeletionBarrier();
  outcomes.push(shelf.save(MONDAY, NOW));
  cancelAccountDeletionBarrier();
  outcomes.push(shelf.save(TUESDAY, NOW));
  shelf.reset();
  expect(await Promise.all(outcomes)).toEqual(Array(4).fill('cancelled'));
  expect(await keyValue.get(SAVED_PLANS_KEY)).toBeNull();
  expect(shelf.changed.mock.calls).toEqual([[[]]]);
});
