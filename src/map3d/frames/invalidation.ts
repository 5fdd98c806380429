import { listeners } from '@/platform/listeners';
import type { Undo } from '@/platform/undo';

const wanted = listeners<void>();
let resumedAtMs = Number.NEGATIVE_INFINITY;

/** Says that the picture is out of date. `resumeCosmetics` also lets clouds, snow and the position move for a while again. */
export function invalidateMapFrame({ resumeCosmetics = false } = {}): void {
  if (resumeCosmetics) resumedAtMs = performance.now();
  wanted.tell();
}

/** Calls the listener at once, so that a new view draws itself. */
export function subscribeMapFrameInvalidation(onInvalid: () => void): Undo {
  const undo = wanted.add(onInvalid);
  onInvalid();
  return undo;
}

/** Time since cosmetic motion was last resumed; `nowMs` is on the clock of `performance.now()`. */
export const mapCosmeticIdleMs = (nowMs: number): number => Math.max(0, nowMs - resumedAtMs);
