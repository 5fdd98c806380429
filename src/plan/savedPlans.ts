import { is, looseObject, string } from 'valibot';
import { beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { accountQueue } from '@/core/account/accountQueue';
import type { Place } from '@/core/geo';
import { valueStore } from '@/core/store';
import { readStoredList } from '@/core/storedData';
import { useStore } from '@/ui/hooks';
import { restorePlan, type StoredPlan } from './restorePlan';
import type { SavedPlan, TourPlan } from './tourPlan';

export const SAVED_PLANS_KEY = 'kelvaron.savedPlans.v1';
const CAPACITY = 8;

/** `cancelled`: the account's data went away meanwhile, or is about to. */
export type ShelfOutcome = 'saved' | 'cancelled' | 'failed';

/** The newest first. */
type Plans = readonly SavedPlan[];

/** Of each peak and date there is at most one saved plan. */
export const planKey = ({ meta }: TourPlan): string => `${meta.areaId.value}|${meta.date.value}`;

/** Keeps the last plans on the phone and tells `changed` of them. Its operations run one after the other and never throw. */
export function createSavedPlanShelf(changed: (plans: Plans) => void) {
  const inTurn = accountQueue();
  /** Null until the stored plans have been read. */
  let plans: Plans | null = null;

  function publish(next: Plans): Plans {
    plans = next;
    changed(next);
    return next;
  }

  function change(edit?: (plans: Plans) => Plans): Promise<ShelfOutcome> {
    const token = beginAccountDataOperation();
    const step = inTurn(async ({ read, write }) => {
      const current = plans ?? publish(parsePlans(await read(SAVED_PLANS_KEY)));
      if (!edit) return;
      const next = edit(current);
      await write(SAVED_PLANS_KEY, JSON.stringify(next));
      publish(next);
    }, token);
    return step.then(
      () => 'saved',
      () => (canCommitAccountDataOperation(token) ? 'failed' : 'cancelled'),
    );
  }

  const without = (current: Plans, key: string): Plans => current.filter(({ plan }) => planKey(plan) !== key);

  return {
    hydrate: () => change(),
    save: (plan: TourPlan, savedAt: string) =>
      change((current) => {
        // As it will be after the next start.
        const saved: SavedPlan = JSON.parse(JSON.stringify({ plan: { ...plan, delta: null }, savedAt }));
        return [saved, ...without(current, planKey(plan))].slice(0, CAPACITY);
      }),
    remove: (key: string) => change((current) => without(current, key)),
    reset(): void {
      plans = null;
      changed([]);
    },
  };
}

const textCell = looseObject({ value: string() });
const savedPlan = looseObject({ savedAt: string(), plan: looseObject({ meta: looseObject({ areaId: textCell, date: textCell }) }) });
const isSavedPlan = (stored: unknown): stored is { savedAt: string; plan: StoredPlan } => is(savedPlan, stored);

const parsePlans = (text: string | null): Plans =>
  readStoredList(SAVED_PLANS_KEY, text, (saved) => (isSavedPlan(saved) ? { ...saved, plan: restorePlan(saved.plan) } : null));

const published = valueStore<Plans>([]);
const shelf = createSavedPlanShelf(published.set);

export const hydrateSavedPlans = shelf.hydrate;
export const savePlan = shelf.save;
export const deleteSavedPlan = shelf.remove;
export const resetSavedPlansForAccountDeletion = shelf.reset;

export const savedPlans = published.get;
export const useSavedPlans = (): Plans => useStore(published);

/** The car parks of the peak's last plan: where a tour there is likely to begin and end. Null without a plan. */
export function savedParking(areaId: string): readonly Place[] | null {
  const [last] = savedPlans()
    .filter(({ plan }) => plan.meta.areaId.value === areaId)
    .sort((a, b) => (a.savedAt < b.savedAt ? 1 : -1));
  return last?.plan.logistics.parking.value ?? null;
}
