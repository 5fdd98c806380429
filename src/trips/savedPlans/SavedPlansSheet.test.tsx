import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, expect, it, vi } from 'vitest';
import { buildTourPlan } from '@/plan/buildTourPlan';
import { TOMORROWS_INPUT } from '@/plan/examplePlans';
import { savedPlans, savePlan } from '@/plan/savedPlans';
import { dialogs } from '@/platform/dialogs';
import { events } from '@/platform/handset.web';
import { SavedPlansSheet } from './SavedPlansSheet';

const INSETS = { frame: { x: 0, y: 0, width: 360, height: 740 }, insets: { top: 0, right: 0, bottom: 0, left: 0 } };

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

async function openSavedPlan() {
  await savePlan(buildTourPlan(TOMORROWS_INPUT), new Date().toISOString());
  render(
    <SafeAreaProvider initialMetrics={INSETS}>
      <SavedPlansSheet onClose={() => {}} />
    </SafeAreaProvider>,
  );
  fireEvent.click(screen.getByTestId(/^saved-plan-/));
}

it('tells the age of a plan again that was left open overnight', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-15T21:00:00+09:00') });
  await openSavedPlan();
  expect(screen.queryByText(/^Saved plan \(under an hour ago\)/)).not.toBeNull();

  vi.setSystemTime(new Date('2027-01-16T06:00:00+09:00'));
  act(() => events.foreground.tell(true));
  expect(screen.queryByText(/^Saved plan \(9h ago\) .* refresh it before you go$/)).not.toBeNull();
});

it('deletes a plan only when the user is sure', async () => {
  await openSavedPlan();
  const press = async (answer: string) => {
    vi.spyOn(dialogs, 'ask').mockResolvedValueOnce(answer as never);
    await act(async () => fireEvent.click(screen.getByTestId('saved-plan-delete')));
  };
  await press('cancel');
  expect(savedPlans()).toHaveLength(1);
  await press('confirm');
  await vi.waitFor(() => expect(savedPlans()).toEqual([]));
});
