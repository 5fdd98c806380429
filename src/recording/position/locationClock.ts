import type { PhoneLocation } from '@/platform/location';

/** Locations may be this late without any clock being wrong. */
const MAX_DELAY_MS = 120_000;
/** A difference that lasts so long, give or take the delay of a delivery, is one between the clocks. */
const LASTING_MS = 10_000;
const DELAY_VARIES_MS = 5000;

/** Satellites keep their own time, and a phone that was set by hand may be hours away from it. */
export class LocationClock {
  /** How far the locations' clock is ahead of the phone's. */
  private aheadMs = 0;
  private suspected: { offMs: number; sinceMs: number } | null = null;

  /**
   * The batch with the times of the phone's clock, which everything else goes by, and without lone locations from the future.
   * `lastMs` is the time of the last one that was recorded.
   */
  toPhoneTime(batch: readonly PhoneLocation[], nowMs: number, lastMs: number): PhoneLocation[] {
    const isFromFuture = (timestamp: number) => timestamp - nowMs > MAX_DELAY_MS && timestamp - lastMs > MAX_DELAY_MS;
    const isFromPast = (timestamp: number) => nowMs - timestamp > MAX_DELAY_MS && timestamp <= lastMs;

    const newest = batch.at(-1);
    if (newest) {
      const timestamp = newest.timestamp - this.aheadMs;
      this.compare(isFromFuture(timestamp) || isFromPast(timestamp) ? timestamp - nowMs : null, nowMs);
    }
    return batch.map((at) => ({ ...at, timestamp: at.timestamp - this.aheadMs })).filter(({ timestamp }) => !isFromFuture(timestamp));
  }

  private compare(offMs: number | null, nowMs: number): void {
    const { suspected } = this;
    if (offMs === null) {
      this.suspected = null;
    } else if (!suspected || Math.abs(offMs - suspected.offMs) > DELAY_VARIES_MS) {
      this.suspected = { offMs, sinceMs: nowMs };
    } else if (nowMs - suspected.sinceMs >= LASTING_MS) {
      this.aheadMs += offMs;
      this.suspected = null;
    }
  }
}
