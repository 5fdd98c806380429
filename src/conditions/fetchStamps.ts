import { instantMs, stampInJapan } from '@/core/calendar';
import { roundHalfUp } from '@/core/numbers';

/** The text itself when it is a strict ISO 8601 time with seconds and a zone, else null. */
export const validWeatherFetchedAt = (stamp: unknown): string | null =>
  typeof stamp === 'string' && instantMs(stamp) !== null ? stamp : null;

/**
 * The oldest of the stamps, as it was written. One bad stamp spoils the list: an age that leaves out part of the
 * forecast would be too young. So does one from after `now`, when that is given.
 */
export function oldestWeatherFetchedAt(stamps: readonly (string | null | undefined)[], now?: string): string | null {
  const latestMs = now === undefined ? Number.POSITIVE_INFINITY : instantMs(now);
  if (latestMs === null) return null;
  let oldest: string | null = null;
  let oldestMs = Number.POSITIVE_INFINITY;
  for (const stamp of stamps) {
    const ms = instantMs(stamp);
    if (ms === null || ms > latestMs) return null;
    if (ms < oldestMs) [oldest, oldestMs] = [stamp as string, ms];
  }
  return oldest;
}

/** Hours from one stamp to a later one, to a tenth. */
export function weatherAgeHours(from: string | null | undefined, to: string | null | undefined): number | null {
  const fromMs = instantMs(from);
  const toMs = instantMs(to);
  return fromMs === null || toMs === null || toMs < fromMs ? null : roundHalfUp((toMs - fromMs) / 3_600_000, 1);
}

/** When a forecast was fetched, as in "2026-01-15 08:59 JST". */
export function weatherFetchedJst(stamp: string | null | undefined): string | null {
  const ms = instantMs(stamp);
  return ms === null ? null : `${stampInJapan(ms)} JST`;
}
