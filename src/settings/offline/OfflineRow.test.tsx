import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { buildTourPlan } from '@/plan/buildTourPlan';
import { TOMORROWS_INPUT } from '@/plan/examplePlans';
import { savePlan } from '@/plan/savedPlans';
import { app, events } from '@/platform/handset.web';
import { startOrigin } from '@/terrain/fakeOrigin';
import { downloadArea } from '@/terrain/packs/packDownload';
import { OfflineRow } from './OfflineRow';

vi.mock('@react-navigation/native', () => ({ useIsFocused: () => true }));

function setForeground(on: boolean) {
  app.inForeground = on;
  act(() => events.foreground.tell(on));
}

it('says the next morning how old the forecast has become', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-15T20:00:00+09:00') });
  startOrigin();
  await downloadArea('yotei');
  await savePlan(buildTourPlan(TOMORROWS_INPUT), new Date().toISOString());
  render(<OfflineRow id="yotei" name="羊蹄山 Mt Yotei" first />);
  fireEvent.click(await screen.findByText(/^Ready offline/));
  expect(screen.getByText('saved just now')).toBeTruthy();

  setForeground(false);
  vi.setSystemTime(new Date('2027-01-16T09:00:00+09:00'));
  setForeground(true);
  expect(await screen.findByText('saved 13 h ago')).toBeTruthy();
});
