import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { keyValue } from '@/platform/keyValue';
import { locationAt, startApp } from '../appRun';
import { deleteAllJournalsForAccountDeletion } from '../journal/journal';

const TASK = 'kelvaron-bg-location';

beforeEach(async () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 10) });
  await keyValue.removeMany(await keyValue.keys());
  deleteAllJournalsForAccountDeletion();
});
afterEach(() => vi.useRealTimers());

/** Records, is killed, and is opened again after some hours on a screen that knows nothing of recordings. */
async function reopenAfter(hours: number) {
  const first = await startApp();
  first.handset.permissions.location = 'granted';
  const { tour } = await first.openScreen();
  await tour().start('ski-tour', { myStart: null, parking: null });
  await first.deliver(locationAt(Date.now() + 1000));

  await vi.advanceTimersByTimeAsync(hours * 3_600_000);
  const second = await startApp();
  const broughtBack = second.handset.runningTasks[TASK];
  const { continueRecording } = await import('./continueRecording');
  await continueRecording();
  return { app: second, startedAnew: second.handset.runningTasks[TASK] !== broughtBack };
}

it('goes on with a tour that the system has interrupted, and leaves it to the record screen', async () => {
  const { app, startedAnew } = await reopenAfter(1);
  expect(startedAnew).toBe(true);
  await app.deliver(locationAt(Date.now()));
  const { tour } = await app.openScreen();
  expect(tour()).toMatchObject({ recording: true, fixes: { length: 2 } });
  await tour().stop();
  expect(app.handset.runningTasks).toEqual({});
});

it('does not wake a recording of yesterday', async () => {
  expect((await reopenAfter(20)).startedAnew).toBe(false);
});
