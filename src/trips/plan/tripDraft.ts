import { beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { hourInJapan, todayInJapan } from '@/core/calendar';
import { valueStore } from '@/core/store';
import { areaStore } from '@/core/stores';
import type { Undo } from '@/platform/undo';
import type { MapRouteContext } from '@/ui/routeContext';
import { effectivePlanDate } from './planDates';
import { type TripTiming, tripTimings, withTripRouteHandoff } from './tripTiming';

export type ShownDraft = {
  /** Null until the draft has been read once. */
  value: TripTiming | null;
  status: 'loading' | 'ready' | 'saving' | 'failed';
  /** The day of the plan that was left here had passed, so that it is planned for today. */
  dateReset: boolean;
};

/** A peak's draft while its screen lives. Each change shows at once, builds on the one before and is saved behind it. */
export function createTripDraft(areaId: string, handoff: MapRouteContext | null) {
  const { get, change, subscribe } = valueStore<ShownDraft>({ value: null, status: 'loading', dateReset: false });
  let loads = 0;
  let saves = 0;
  /** Whoever plans on the peak that the app happened to show has chosen it. */
  const choosePeak = () => areaStore.set(areaId);

  async function load(): Promise<void> {
    const token = beginAccountDataOperation();
    const own = ++loads;
    const counts = () => own === loads && canCommitAccountDataOperation(token);
    change({ status: 'loading', dateReset: false });
    if (handoff) choosePeak();
    try {
      const stored = (await tripTimings.load(areaId)) ?? { date: todayInJapan(), startH: null };
      if (!counts()) return;
      const { timing, dateReset } = upToDate(stored);
      const current = withTripRouteHandoff(timing, handoff);
      if (current === stored) change({ value: stored, status: 'ready' });
      // Whoever has just chosen a route begins anew: the day of the older plan means nothing to them.
      else await save(current, dateReset && current === timing);
    } catch {
      if (counts()) change({ status: 'failed' });
    }
  }

  async function save(value: TripTiming, dateReset = get().dateReset): Promise<void> {
    const token = beginAccountDataOperation();
    if (!canCommitAccountDataOperation(token)) return;
    const own = ++saves;
    change({ value, status: 'saving', dateReset });
    const isSaved = await tripTimings.save(areaId, value).then(
      () => true,
      () => false,
    );
    if (own === saves && canCommitAccountDataOperation(token)) change({ status: isSaved ? 'ready' : 'failed' });
  }

  function upToDate(timing: TripTiming): { timing: TripTiming; dateReset: boolean } {
    const { date, reset: dateReset } = effectivePlanDate(timing.date, todayInJapan());
    if (!dateReset) return { timing, dateReset };
    const hasPassed = timing.startH !== null && timing.startH < hourInJapan(Date.now());
    return { timing: { ...timing, date, startH: hasPassed ? null : timing.startH }, dateReset };
  }

  return {
    get,
    subscribe,
    open(): Undo {
      void load();
      return () => {
        loads += 1;
      };
    },
    update(changes: Partial<TripTiming>): void {
      const { value, dateReset } = get();
      if (!value) return;
      choosePeak();
      void save({ ...value, ...changes }, dateReset && changes.date === undefined);
    },
    /** To be called when a day has begun in Japan. */
    leavePast(): void {
      const { value } = get();
      const current = value && upToDate(value);
      if (current?.dateReset) void save(current.timing, true);
    },
    /** Back to today without route and hour. The last hand-off stays known, so that it does not come back. */
    reset(): void {
      const { handoffId } = get().value ?? {};
      void save({ date: todayInJapan(), startH: null, ...(handoffId !== undefined && { handoffId }) }, false);
    },
    retry(): void {
      const { value } = get();
      void (value ? save(value) : load());
    },
  };
}
