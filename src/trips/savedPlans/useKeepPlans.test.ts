import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { buildTourPlan } from '@/plan/buildTourPlan';
import { TOMORROWS_INPUT } from '@/plan/examplePlans';
import { resetSavedPlansForAccountDeletion, SAVED_PLANS_KEY, savedPlans } from '@/plan/savedPlans';
import { dialogs } from '@/platform/dialogs';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import { useKeepPlans } from './useKeepPlans';

const PLAN = buildTourPlan(TOMORROWS_INPUT);
const WITHOUT_FORECAST = buildTourPlan({ ...TOMORROWS_INPUT, wxDay: null, ensemble: null });

const ask = vi.spyOn(dialogs, 'ask');
const tell = vi.spyOn(dialogs, 'tell').mockResolvedValue();
const answer = (id: string) => ask.mockResolvedValueOnce(id as never);
const hasForecast = () => savedPlans().map(({ plan }) => !plan.conditions.unavailable);

beforeEach(async () => {
  resetSavedPlansForAccountDeletion();
  await keyValue.remove(SAVED_PLANS_KEY);
});
afterEach(() => vi.clearAllMocks());

it('gives up a saved forecast only when the user says so', async () => {
  const { result } = renderHook(useKeepPlans);
  await act(() => result.current.keep(PLAN));
  answer('cancel');
  await act(() => result.current.keep(WITHOUT_FORECAST));
  expect(hasForecast()).toEqual([true]);
  answer('confirm');
  await act(() => result.current.keep(WITHOUT_FORECAST));
  expect(hasForecast()).toEqual([false]);
  expect(tell.mock.calls.map(([, message]) => message?.includes('forecast'))).toEqual([true, undefined]);
  await act(() => result.current.keep(PLAN));
  expect([hasForecast(), ask.mock.calls.length, tell.mock.calls.length]).toEqual([[true], 2, 3]);

  // The next morning without signal only the opinion of the models is left.
  answer('cancel');
  await act(() => result.current.keep(buildTourPlan({ ...TOMORROWS_INPUT, isFuture: false, wxDay: null })));
  expect([savedPlans()[0]?.plan.conditions.windKmh.value, ask.mock.calls.length]).toEqual([PLAN.conditions.windKmh.value, 3]);
});

it('says when nothing was saved, and tries again', async () => {
  const { result } = renderHook(useKeepPlans);
  failOnce('keyValue.set');
  answer('retry');
  await act(() => result.current.keep(PLAN));
  expect([hasForecast(), ask.mock.calls.length, tell.mock.calls.length]).toEqual([[true], 1, 1]);
});

it('takes a double press for one, and tells nobody who has left', async () => {
  const { result, unmount } = renderHook(useKeepPlans);
  await act(() => Promise.all([result.current.keep(PLAN), result.current.keep(PLAN)]));
  expect(tell).toHaveBeenCalledTimes(1);
  await act(async () => {
    const removing = result.current.remove(PLAN, () => void dialogs.tell('removed'));
    unmount();
    await removing;
  });
  expect([savedPlans(), tell.mock.calls.length]).toEqual([[], 1]);
});
