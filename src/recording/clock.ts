import type { Undo } from '@/platform/undo';

/** The time, for whoever has waits and deadlines. */
export type Clock = {
  /** Epoch ms. */
  now(): number;
  after(ms: number, run: () => void): Undo;
  every(ms: number, run: () => void): Undo;
};

export const systemClock: Clock = {
  now: () => Date.now(),
  after(ms, run) {
    const timer = setTimeout(run, ms);
    return () => clearTimeout(timer);
  },
  every(ms, run) {
    const timer = setInterval(run, ms);
    return () => clearInterval(timer);
  },
};
