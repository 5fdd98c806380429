const PILL_GAP_MS = 300;

export type PressedScreen = {
  /** Says in the log what the screen showed at the time. */
  situation(): string;
  /** Tells the user why a greyed control cannot act, and answers the reason; null where it can. */
  refuse(key: string): string | null;
  /** The press counted, even where the control was greyed. */
  onPressed(): void;
};

/** The two ways in which the map's controls take a press. `screen` always holds the latest drawing's functions. */
export function createPresses(screen: { readonly current: PressedScreen }) {
  let lastPillMs = Number.NEGATIVE_INFINITY;
  const log = (outcome: string) => console.log(`[tap] ${outcome} ${screen.current.situation()}`);

  function isRefused(key: string): boolean {
    const reason = screen.current.refuse(key);
    if (reason === null) return false;
    log(`tap accepted id=${key} grey=${reason}`);
    screen.current.onPressed();
    return true;
  }

  return {
    /** Each press counts. */
    tap(action: () => void, key: string): void {
      if (isRefused(key)) return;
      log(`tap accepted id=${key}`);
      action();
      screen.current.onPressed();
    },
    /** For what a second press turns back: a double press with a cold finger counts once, over all such controls. */
    pill(action: () => void, key: string): void {
      if (isRefused(key)) return;
      const now = Date.now();
      const gapMs = now - lastPillMs;
      const debounced = gapMs >= 0 && gapMs < PILL_GAP_MS;
      log(`pill ${debounced ? 'debounced' : 'accepted'} id=${key} gap=${gapMs}`);
      if (debounced) return;
      lastPillMs = now;
      action();
      screen.current.onPressed();
    },
  };
}

export type Presses = ReturnType<typeof createPresses>;
