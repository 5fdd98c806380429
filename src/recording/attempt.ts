/** Does something whose failure must not stop the recording. */
export function attempt(action: () => void): void {
  try {
    action();
  } catch {
    // The next fix, tick or change is another chance.
  }
}
