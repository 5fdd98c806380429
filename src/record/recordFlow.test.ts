import { beforeEach, describe, expect, it, vi } from 'vitest';
import { valueStore } from '@/core/store';
import { buildTourPlan } from '@/plan/buildTourPlan';
import { TOMORROWS_INPUT } from '@/plan/examplePlans';
import { savePlan } from '@/plan/savedPlans';
import type { Dialogs } from '@/platform/contract';
import { failOnce } from '@/platform/faults';
import { haptics } from '@/platform/haptics';
import { keyValue } from '@/platform/keyValue';
import type { FinishedRecording } from '@/recording/finishedRecording';
import { listTracks } from '@/recording/logbook/logbook';
import { IDLE_CAPTURE, type TourCapture } from '@/recording/onScreen/tourCapture';
import { CLIMB, WALK_START_MS, walk } from '@/recording/track/trackFixture';
import { RecordFlow } from './recordFlow';

const finished = (changes: Partial<FinishedRecording> = {}): FinishedRecording => ({
  fixes: walk([{ ...CLIMB, seconds: 600 }]),
  startedAtMs: WALK_START_MS,
  activity: 'ski-tour',
  path: 'file:///journal',
  endReason: 'manual',
  timeline: [],
  trimAt: null,
  ...changes,
});

/** A user who answers every question with the given button, and a recording that does what it is told. */
function recorder(answer = 'ok') {
  const told: string[] = [];
  const asked: string[] = [];
  const capture = {
    start: vi.fn(async () => true),
    pause: vi.fn(async () => {}),
    resume: vi.fn(async () => {}),
    stop: vi.fn(async () => finished()),
    finalize: vi.fn(async () => true),
    saveRecovery: vi.fn(async () => finished()),
    discardRecovery: vi.fn(async () => {}),
    refreshRecoveries: vi.fn(async () => {}),
    clearAutoFinished: vi.fn(),
  };
  const dialogs = {
    ask: async ({ title }: { title: string }) => {
      asked.push(title);
      return answer;
    },
    tell: async (title: string) => void told.push(title),
  } as Dialogs;
  const onFinished = vi.fn();
  const tour = valueStore({ ...IDLE_CAPTURE, ...capture } as unknown as TourCapture);
  capture.clearAutoFinished.mockImplementation(() => tour.set({ ...tour.get(), autoFinished: null }));
  const flow = new RecordFlow({ tour, dialogs, haptics, onFinished, onStored: () => {} });
  flow.follow();
  const endByItself = () => tour.set({ ...tour.get(), autoFinished: finished({ endReason: 'auto_vehicle' }) });
  return { flow, capture, told, asked, onFinished, endByItself };
}

const stored = async () => (await listTracks()).map(({ id }) => id);

beforeEach(async () => keyValue.removeMany(await keyValue.keys()));

describe('a start', () => {
  it('explains the use of the location until the user has agreed', async () => {
    const refusing = recorder('cancel');
    await refusing.flow.start('ski-tour', 'yotei', null);
    expect([refusing.asked, refusing.capture.start.mock.calls.length]).toEqual([['Location use'], 0]);

    const agreeing = recorder('ok');
    await agreeing.flow.start('ski-tour', 'yotei', 7);
    await agreeing.flow.start('ski-tour', 'yotei', 8);
    expect([agreeing.asked, agreeing.capture.start.mock.calls.length]).toEqual([['Location use'], 2]);
    expect(agreeing.flow.view.get().usedHandOff).toBe(8);
  });

  it('does not wait for a store that fails', async () => {
    const { flow, capture, asked } = recorder();
    failOnce('keyValue.get');
    await flow.start('ski-tour', 'yotei', null);
    expect([asked, capture.start.mock.calls.length]).toEqual([[], 1]);
  });

  it('tells the day loop where the last plan for the peak parks', async () => {
    const planOn = (date: string, lat: number) => buildTourPlan({ ...TOMORROWS_INPUT, date, parking: [{ lat, lon: 141 }] });
    await savePlan(planOn('2025-01-16', 42.8), '2025-01-15T10:00:00.000Z');
    await savePlan(planOn('2025-01-17', 42.9), '2025-01-15T09:00:00.000Z');
    const { flow, capture } = recorder();
    await flow.start('ski-tour', 'yotei', null);
    await flow.start('ski-tour', 'tokachidake', null);
    expect(capture.start.mock.calls).toMatchObject([
      ['ski-tour', { parking: [{ lat: 42.8, lon: 141 }] }],
      ['ski-tour', { parking: null }],
    ]);
  });
});

describe('a finished tour', () => {
  it('goes to the logbook before its journal goes, and names the bests that it beat', async () => {
    const { flow, capture, told, onFinished } = recorder();
    capture.finalize.mockImplementation(async () => (await stored()).length > 0);
    await flow.finish();
    expect([await stored(), told]).toEqual([[onFinished.mock.calls[0]![0].id], []]);
    expect(onFinished.mock.calls[0]![1]).toEqual([]);

    capture.stop.mockResolvedValue(finished({ startedAtMs: 1, fixes: walk([{ ...CLIMB, seconds: 1200 }]) }));
    await flow.finish();
    expect(onFinished.mock.calls[1]![1]).toEqual(['ascent', 'distance', 'duration']);
  });

  it('stays among the unfinished ones when it cannot be stored, or holds nothing', async () => {
    const { flow, capture, told, onFinished } = recorder();
    failOnce('keyValue.set');
    await flow.finish();
    capture.stop.mockResolvedValue(finished({ fixes: [] }));
    await flow.finish();
    expect(told).toEqual(['Your tour still needs saving', 'No GPS points were recorded']);
    expect([capture.finalize.mock.calls.length, capture.refreshRecoveries.mock.calls.length, onFinished.mock.calls.length]).toEqual([
      0, 2, 0,
    ]);
  });

  it('is in the logbook once, also when its journal could not be removed and is saved again', async () => {
    const { flow, capture, told, onFinished } = recorder();
    capture.finalize.mockResolvedValueOnce(false);
    await flow.finish();
    await flow.saveRecovery('file:///journal');
    expect([(await stored()).length, told.length, onFinished.mock.calls.length]).toEqual([1, 1, 2]);
  });
});

describe('one action at a time', () => {
  it('refuses a second one, and shows an ended tour that came in between among the unfinished ones', async () => {
    let letGo = () => {};
    const { flow, capture, endByItself } = recorder();
    capture.pause.mockReturnValue(new Promise((resolve) => (letGo = resolve)));
    const pausing = flow.pause();
    await flow.finish();
    endByItself();
    await vi.waitFor(() => expect(capture.refreshRecoveries).toHaveBeenCalledTimes(1));
    expect([capture.stop.mock.calls.length, await stored()]).toEqual([0, []]);

    letGo();
    await pausing;
    endByItself();
    await vi.waitFor(() => expect(flow.view.get()).toMatchObject({ closedSaved: true, running: null }));
    expect(await stored()).toHaveLength(1);
  });

  it('takes two presses in one for a single one', async () => {
    const { flow, capture } = recorder();
    await flow.pause();
    await flow.resume();
    expect([capture.pause.mock.calls.length, capture.resume.mock.calls.length]).toEqual([1, 0]);
  });

  it('goes on after an error, which it tells', async () => {
    const { flow, capture, told } = recorder('discard');
    capture.discardRecovery.mockRejectedValue(new Error('in use'));
    await flow.discardRecovery('file:///journal', 'a tour');
    expect([told, flow.view.get().running]).toEqual([['Could not discard. The recording is still on this device.'], null]);
  });
});
