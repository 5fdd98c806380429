import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ACTIVITY_REFRESH_MS, createForegroundRefresh } from './foregroundRefresh';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** Refreshes that take as long as the test likes. */
function slowRefresh() {
  let finish = () => {};
  const refresh = vi.fn(
    () =>
      new Promise<void>((resolve) => {
        finish = resolve;
      }),
  );
  const controller = createForegroundRefresh(refresh);
  return {
    refresh,
    controller,
    finish: async () => {
      finish();
      await vi.advanceTimersByTimeAsync(0);
    },
  };
}

it('runs at once, then a while after the end of each run, however long it took', async () => {
  const { refresh, controller, finish } = slowRefresh();
  controller.setActive(true);
  controller.setActive(true);
  await vi.advanceTimersByTimeAsync(5 * ACTIVITY_REFRESH_MS);
  expect(refresh).toHaveBeenCalledTimes(1);
  await finish();
  await vi.advanceTimersByTimeAsync(ACTIVITY_REFRESH_MS - 1);
  expect(refresh).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(refresh).toHaveBeenCalledTimes(2);
});

it('pauses while inactive and follows a run under way with a single new one', async () => {
  const { refresh, controller, finish } = slowRefresh();
  controller.setActive(true);
  for (const active of [false, true, false, true]) controller.setActive(active);
  expect(refresh).toHaveBeenCalledTimes(1);
  await finish();
  expect(refresh).toHaveBeenCalledTimes(2);
  await finish();
  controller.setActive(false);
  await vi.advanceTimersByTimeAsync(2 * ACTIVITY_REFRESH_MS);
  expect(refresh).toHaveBeenCalledTimes(2);
  controller.stop();
  controller.setActive(true);
  expect(refresh).toHaveBeenCalledTimes(2);
});

it('goes on after a failure', async () => {
  const refresh = vi.fn(() => {
    throw new Error('no signal');
  });
  createForegroundRefresh(refresh).setActive(true);
  await vi.advanceTimersByTimeAsync(2 * ACTIVITY_REFRESH_MS);
  expect(refresh).toHaveBeenCalledTimes(3);
});
