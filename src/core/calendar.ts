import { twoDigits } from './numbers';

/**
 * Dates are texts of the form YYYY-MM-DD, instants are epoch milliseconds, and every clock time of the mountain is
 * Japan time. That is a fixed offset, so neither the phone's time zone nor a time-zone database is ever asked.
 */
export const JST_OFFSET_H = 9;

const HOUR_MS = 3_600_000;
const DAY_MS = 86_400_000;
const EPOCH_JDN = 2_440_588;

/** The whole Julian day number of a date in the Gregorian calendar (Fliegel and Van Flandern); NaN for a text that is no date. */
export function julianDayNumber(date: string): number {
  const year = Number.parseInt(date.slice(0, 4), 10);
  const month = Number.parseInt(date.slice(5, 7), 10);
  const day = Number.parseInt(date.slice(8, 10), 10);
  const a = Math.floor((14 - month) / 12);
  const y = year + 4800 - a;
  const m = month + 12 * a - 3;
  return day + Math.floor((153 * m + 2) / 5) + 365 * y + Math.floor(y / 4) - Math.floor(y / 100) + Math.floor(y / 400) - 32045;
}

export function dateFromJDN(jdn: number): string {
  const a = jdn + 32044;
  const b = Math.floor((4 * a + 3) / 146097);
  const c = a - Math.floor((146097 * b) / 4);
  const d = Math.floor((4 * c + 3) / 1461);
  const e = c - Math.floor((1461 * d) / 4);
  const m = Math.floor((5 * e + 2) / 153);
  const day = e - Math.floor((153 * m + 2) / 5) + 1;
  const month = m + 3 - 12 * Math.floor(m / 10);
  const year = 100 * b + d - 4800 + Math.floor(m / 10);
  return `${String(year).padStart(4, '0')}-${twoDigits(month)}-${twoDigits(day)}`;
}

/** Whether a text names a real day as YYYY-MM-DD. */
export const isCalendarDate = (text: string): boolean => /^\d{4}-\d\d-\d\d$/.test(text) && dateFromJDN(julianDayNumber(text)) === text;

/** Whole days from the first date to the second; negative when the second is earlier. */
export const dayGap = (from: string, to: string): number => julianDayNumber(to) - julianDayNumber(from);

/** The date so many days later, or earlier for a negative number. */
export const addDays = (date: string, days: number): string => dateFromJDN(julianDayNumber(date) + days);

/** The calendar date of an instant at an offset in hours east of UTC; empty when there is no such instant. */
export function dateAtOffset(ms: number, offsetH: number): string {
  if (!Number.isFinite(ms)) return '';
  return dateFromJDN(Math.floor((ms + offsetH * HOUR_MS) / DAY_MS) + EPOCH_JDN);
}

/** The date in Japan, now or at another instant; empty when there is no such instant. */
export const todayInJapan = (nowMs = Date.now()): string => dateAtOffset(nowMs, JST_OFFSET_H);

/** Date and minute in Japan, as in "2025-02-01 00:30"; empty when there is no such instant. */
export const stampInJapan = (ms: number): string => stampAtOffset(ms, JST_OFFSET_H);

/** The decimal hour of an instant in Japan: 7.5 at half past seven. */
export const hourInJapan = (ms: number): number => (ms / HOUR_MS + JST_OFFSET_H) % 24;

/** An instant as ISO 8601 on Japan's clock, as in "2025-02-01T00:30:05+09:00". */
export const isoInJapan = (ms: number): string => `${new Date(ms + JST_OFFSET_H * HOUR_MS).toISOString().slice(0, 19)}+09:00`;

/** Date and minute of an instant, as in "2025-02-01 00:30"; empty when there is no such instant. */
export function stampAtOffset(ms: number, offsetH: number): string {
  if (!Number.isFinite(ms)) return '';
  const shifted = ms + offsetH * HOUR_MS;
  const minute = Math.floor((((shifted % DAY_MS) + DAY_MS) % DAY_MS) / 60_000);
  return `${dateAtOffset(ms, offsetH)} ${twoDigits(Math.floor(minute / 60))}:${twoDigits(minute % 60)}`;
}

/** A decimal hour of the day as a clock text: 6.5 is "6:30". Hours outside the day stop at 0:00 and 24:00. */
export function fmtClock(hour: number): string {
  const minutes = Math.floor(Math.min(24, Math.max(0, hour)) * 60 + 0.5);
  return `${Math.floor(minutes / 60)}:${twoDigits(minutes % 60)}`;
}

const ISO_INSTANT = /^(\d{4}-\d\d-\d\d)T(\d\d):(\d\d):(\d\d)(?:\.(\d{1,9}))?(?:Z|([+-])(\d\d):(\d\d))$/;

/**
 * The instant of a strict ISO 8601 time with seconds and a zone, null for any other text. Read by hand: script engines differ in
 * what else they take for a date.
 */
export function instantMs(text: string | null | undefined): number | null {
  const [, date, hour, minute, second, fraction = '', sign, zoneHour = 0, zoneMinute = 0] = ISO_INSTANT.exec(text ?? '') ?? [];
  if (date === undefined || !isCalendarDate(date)) return null;
  if (Number(hour) > 23 || Number(minute) > 59 || Number(second) > 59 || Number(zoneHour) > 23 || Number(zoneMinute) > 59) return null;
  const zoneMinutes = (Number(zoneHour) * 60 + Number(zoneMinute)) * (sign === '-' ? -1 : 1);
  const minutes = dayGap('1970-01-01', date) * 1440 + Number(hour) * 60 + Number(minute) - zoneMinutes;
  return minutes * 60_000 + Number(second) * 1000 + Number(fraction.padEnd(3, '0').slice(0, 3));
}
