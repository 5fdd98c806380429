import { beforeEach, expect, it, vi } from 'vitest';
import { beginAccountDeletionBarrier, finishAccountDeletionBarrier } from '@/core/account/accountData';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import { buildTourPlan } from './buildTourPlan';
import { REACH, TOMORROWS_INPUT } from './examplePlans';
import { planDelta } from './planDelta';
import { planFreshness } from './planFreshness';
import { restorePlan } from './restorePlan';
import { createSavedPlanShelf, planKey, SAVED_PLANS_KEY } from './savedPlans';
import type { SavedPlan } from './tourPlan';
import type { TourPlanInput } from './tourPlanInput';

const planOn = (date: string, changes: Partial<TourPlanInput> = {}) => buildTourPlan({ ...TOMORROWS_INPUT, ...changes, date });
const [MONDAY, TUESDAY] = [planOn('2027-01-18'), planOn('2027-01-19')] as const;
const NOW = '2027-01-15T10:00:00.000Z';

/** The shelf as it is after a start of the app. */
function startedShelf() {
  const changed = vi.fn<(plans: readonly SavedPlan[]) => void>();
  const shelf = createSavedPlanShelf(changed);
  return { ...shelf, changed, dates: () => (changed.mock.lastCall?.[0] ?? []).map(({ plan }) => plan.meta.date.value.slice(-2)).join(' ') };
}

beforeEach(() => keyValue.remove(SAVED_PLANS_KEY));

it('keeps the last eight plans, one a day, over a restart', async () => {
  const shelf = startedShelf();
  for (let day = 10; day < 20; day++) await shelf.save(planOn(`2027-01-${day}`), NOW);
  expect(shelf.dates()).toBe('19 18 17 16 15 14 13 12');
  const later = '2027-01-16T10:00:00.000Z';
  const compared = planOn('2027-01-15', { danger: 2, savedPlan: { plan: planOn('2027-01-15'), savedAt: NOW } });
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

it('goes on with the plans that it can read, and loses none of the others', async () => {
  const kept = { plan: MONDAY, savedAt: NOW };
  const damaged = { plan: TUESDAY };
  await keyValue.set(SAVED_PLANS_KEY, JSON.stringify([damaged, null, kept]));
  const shelf = startedShelf();
  expect([await shelf.hydrate(), shelf.dates()]).toEqual(['saved', '18']);
  expect([await shelf.save(TUESDAY, NOW), await shelf.remove(planKey(MONDAY)), shelf.dates()]).toEqual(['saved', 'saved', '19']);
  expect(await keyValue.get(`kelvaron.unreadable.v1:${SAVED_PLANS_KEY}`)).toBe(JSON.stringify([damaged, null]));
});

/** A plan as storage gives it. */
const copy = (value: unknown) => JSON.parse(JSON.stringify(value));

it('leaves a whole plan as it is', () => {
  for (const plan of [MONDAY, planOn('2027-01-15', { route: null, reach: null })]) expect(restorePlan(copy(plan))).toEqual(copy(plan));
});

it('tells the estimates of an older version as such, and drops its return figures', () => {
  const { maxPushM, maxSlopeDeg, ...older } = REACH;
  const stored = copy({ ...MONDAY, reach: { ...MONDAY.reach!, value: older }, time: { ...MONDAY.time!, tier: 'certain' } });
  const restored = restorePlan(stored);
  expect(restored).toEqual({ ...copy(MONDAY), reach: null, reachUnavailable: true, reachPreV2: true });
  expect(restorePlan(copy(restored))).toEqual(restored);
});

it('can do without any block of a stored plan, and without any cell of one', async () => {
  const now = planOn('2027-01-18', { danger: 2 });
  for (const [block, cells] of Object.entries<object | null>(copy(MONDAY))) {
    if (block === 'meta') continue;
    const damaged = [undefined, null, ...Object.keys(cells ?? {}).map((cell) => ({ ...cells, [cell]: undefined }))];
    for (const left of damaged) {
      await keyValue.set(SAVED_PLANS_KEY, JSON.stringify([{ plan: { ...MONDAY, [block]: left }, savedAt: NOW }]));
      const shelf = startedShelf();
      await shelf.hydrate();
      const [saved] = shelf.changed.mock.lastCall![0];
      expect(planFreshness(saved!, NOW), block).toMatchObject({ savedAgoH: 0 });
      expect(planDelta(saved!, now), block).toMatchObject({ comparable: true });
      expect(saved!.plan.logistics.parking.value, block).toEqual(expect.any(Array));
    }
  }
});

it('drops what was called before the account was deleted, however late it would run', async () => {
  const shelf = startedShelf();
  const outcomes = [shelf.save(MONDAY, NOW), shelf.save(TUESDAY, NOW)];
  beginAccountDeletionBarrier();
  outcomes.push(shelf.save(MONDAY, NOW));
  shelf.reset();
  finishAccountDeletionBarrier();
  expect(await Promise.all(outcomes)).toEqual(Array(3).fill('cancelled'));
  expect(await keyValue.get(SAVED_PLANS_KEY)).toBeNull();
  expect(shelf.changed.mock.calls).toEqual([[[]]]);
  expect([await shelf.save(TUESDAY, NOW), shelf.dates()]).toEqual(['saved', '19']);
});
