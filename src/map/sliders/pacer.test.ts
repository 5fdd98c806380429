import { afterEach, expect, it, vi } from 'vitest';
import { createPacer } from './pacer';

afterEach(() => vi.useRealTimers());

it('hands over the first value at once, one in a gap after that, and the last without a wait', () => {
  vi.useFakeTimers({ now: 5000 });
  const got: [atMs: number, value: number][] = [];
  const pacer = createPacer(
    () => 600,
    (value: number) => got.push([Date.now() - 5000, value]),
  );
  for (let ms = 0; ms < 1300; ms += 100) {
    pacer.move(Math.floor(ms / 200));
    vi.advanceTimersByTime(100);
  }
  pacer.finish(7);
  pacer.finish(7);
  vi.advanceTimersByTime(2000);
  expect(got).toEqual([
    [0, 0],
    [600, 2],
    [1200, 5],
    [1300, 7],
    [1300, 7],
  ]);
});
