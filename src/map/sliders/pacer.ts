/**
 * Hands a moving value on at a pace that its owner can follow: at once, then at most once in a gap, each time the latest. `finish`
 * hands over the last one without a wait.
 */
export function createPacer<Value>(gapMs: () => number, deliver: (value: Value) => void) {
  let pending: Value;
  let handedOver: Value | undefined;
  let handedOverMs = Number.NEGATIVE_INFINITY;
  let timer: ReturnType<typeof setTimeout> | null = null;

  function stop(): void {
    if (timer !== null) clearTimeout(timer);
    timer = null;
  }

  function handOver(): void {
    stop();
    handedOverMs = Date.now();
    if (pending === handedOver) return;
    handedOver = pending;
    deliver(pending);
  }

  return {
    move(value: Value): void {
      pending = value;
      const waitMs = gapMs() - Math.abs(Date.now() - handedOverMs);
      if (waitMs <= 0) handOver();
      else timer ??= setTimeout(handOver, waitMs);
    },
    finish(value: Value): void {
      pending = value;
      handOver();
      // The owner may choose another value before the next touch.
      handedOver = undefined;
    },
    stop,
  };
}
