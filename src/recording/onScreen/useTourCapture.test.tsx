import { act, renderHook, waitFor } from '@testing-library/react';
import { StrictMode } from 'react';
import { expect, test } from 'vitest';
import { isRecordingActive } from '../position/fixBus';
import { runningSession } from '../runningRecording';
import { useTourCapture } from './useTourCapture';

test('a recording outlives its screen and is found again by the next one', async () => {
  const open = async () => {
    const screen = renderHook(useTourCapture, { wrapper: StrictMode });
    await waitFor(() => expect(screen.result.current.get().ready).toBe(true));
    return screen;
  };
  const first = await open();
  await act(() => first.result.current.get().start('hike', { myStart: null, parking: null }));
  expect(first.result.current.get()).toMatchObject({ recording: true, activity: 'hike' });
  first.unmount();
  expect([runningSession() !== null, isRecordingActive()]).toEqual([true, true]);

  const second = await open();
  expect(second.result.current.get()).toMatchObject({ recording: true, activity: 'hike' });
  await act(() => second.result.current.get().stop());
  expect(second.result.current.get().recording).toBe(false);
  second.unmount();
});
