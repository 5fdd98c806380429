const PILL_GAP_MS = 300;

/** The two ways in which the map's controls take a press. `situation` says in the log what the screen showed at the time. */
export function createPresses(situation: () => string) {
  let lastPillMs = Number.NEGATIVE_INFINITY;
  const log = (outcome: string) => console.log(`[tap] ${outcome} ${situation()}`);

  return {
    /** Always acts. */
    tap(action: () => void, key: string): void {
      log(`tap accepted id=${key}`);
      action();
    },
    /** For what a second press turns back: a double press with a cold finger counts once, over all such controls. */
    pill(action: () => void, key: string): void {
      const now = Date.now();
      const gapMs = now - lastPillMs;
      const debounced = gapMs >= 0 && gapMs < PILL_GAP_MS;
      log(`pill ${debounced ? 'debounced' : 'accepted'} id=${key} gap=${gapMs}`);
      if (debounced) return;
      lastPillMs = now;
      action();
    },
  };
}
