let aheadMs = 0;

/** The sandbox's clock: the machine's own, or one that a test has set to another time. It runs on either way. */
export const nowMs = (): number => Date.now() + aheadMs;

/** Takes a time with its zone, as in 2027-02-10T08:00:00+09:00. */
export function setClock(time: unknown): void {
  const ms = typeof time === 'string' ? Date.parse(time) : Number.NaN;
  if (Number.isNaN(ms)) throw new Error(`"now" is a time such as 2027-02-10T08:00:00+09:00, not ${time}`);
  aheadMs = ms - Date.now();
}

export function resetClock(): void {
  aheadMs = 0;
}
