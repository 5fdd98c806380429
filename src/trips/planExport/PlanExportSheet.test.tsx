import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, expect, it, vi } from 'vitest';
import { buildTourPlan } from '@/plan/buildTourPlan';
import { TOMORROWS_INPUT } from '@/plan/examplePlans';
import { planToTodoke } from '@/plan/exports/climbingPlan';
import { failOnce } from '@/platform/faults';
import { handset } from '@/platform/handset.web';
import { share } from '@/platform/share';
import { PlanExportSheet } from './PlanExportSheet';

const PLAN = buildTourPlan(TOMORROWS_INPUT);
const LINE = [
  { lon: 140.8, lat: 42.8, eleM: 800 },
  { lon: 140.81, lat: 42.81, eleM: 900 },
];
const INSETS = { frame: { x: 0, y: 0, width: 360, height: 740 }, insets: { top: 0, right: 0, bottom: 0, left: 0 } };

const settle = () => act(() => new Promise((resolve) => setTimeout(resolve)));
async function press(text: string) {
  fireEvent.click(screen.getByText(text));
  await settle();
}

/** Answers a function that changes what the sheet is given. */
async function open(first: Partial<ComponentProps<typeof PlanExportSheet>> = {}) {
  const sheet = (changes: typeof first) => (
    <SafeAreaProvider initialMetrics={INSETS}>
      <PlanExportSheet plan={PLAN} line={LINE} wpts={[]} lineUnreached={false} onClose={() => {}} {...changes} />
    </SafeAreaProvider>
  );
  const { rerender } = render(sheet(first));
  await settle();
  return async (changes: typeof first) => {
    rerender(sheet(changes));
    await settle();
  };
}

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

it('knows of one draft whether it was copied and filed', async () => {
  const change = await open();
  await press('Copy draft text');
  expect(handset.clipboard).toBe(planToTodoke(PLAN));
  await press('Mark as submitted by me');
  await press('What it is and how to submit');
  expect([screen.queryByText(/draft text copied/), screen.queryByText(/^I have submitted/)]).not.toContain(null);

  // A new download of the same content changes nothing, another departure does.
  await change({ plan: buildTourPlan({ ...TOMORROWS_INPUT, generatedAt: '2027-01-16T01:00:00.000Z', todayJst: '2027-01-16' }) });
  expect([screen.queryByText(/draft text copied/), screen.queryByText(/^I have submitted/)]).not.toContain(null);
  await change({ plan: buildTourPlan({ ...TOMORROWS_INPUT, startH: 8 }) });
  expect([screen.queryByText(/draft text copied/), screen.queryByText(/^I have submitted/)]).toEqual([null, null]);
  expect(screen.queryByText('Hide explanation')).not.toBeNull();
});

it('exports one file at a time, and says when that failed', async () => {
  let finish = () => {};
  const shared = vi.spyOn(share, 'file').mockImplementation(() => new Promise((resolve) => (finish = resolve)));
  await open();
  await press('GPX');
  await press('KML');
  await press('Share draft file');
  expect(shared.mock.calls.map(([path]) => path.split('.').pop())).toEqual(['gpx']);
  finish();
  await settle();
  expect(screen.queryByText('Could not export')).toBeNull();
  shared.mockRejectedValueOnce(new Error('no app takes it'));
  await press('Share draft file');
  expect(screen.queryByText('Could not export')).not.toBeNull();
});

it('says when the note could not be read or kept', async () => {
  failOnce('keyValue.get');
  await open({ plan: buildTourPlan({ ...TOMORROWS_INPUT, date: '2027-01-20' }) });
  expect(screen.queryByText(/^Could not read or save/)).not.toBeNull();
  failOnce('keyValue.set');
  await press('Mark as submitted by me');
  expect([screen.queryByText(/^Could not read or save/), screen.queryByText('Mark as submitted by me')]).not.toContain(null);
});

it('has no line to export without one', async () => {
  const change = await open({ line: LINE.slice(1) });
  expect([screen.queryByText(/^No route is selected/), screen.queryByText('GPX')]).toEqual([expect.anything(), null]);
  await change({ line: [], lineUnreached: true });
  expect(screen.queryByText(/^We could not load this peak's route data/)).not.toBeNull();
});
