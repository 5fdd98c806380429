import { roundHalfUp, twoDigits } from '@/core/numbers';

// Figures that read alike in every language. Dates and times are those of the phone's own clock.

/** "2/14" */
export function monthDay(ms: number): string {
  const at = new Date(ms);
  return `${at.getMonth() + 1}/${at.getDate()}`;
}

/** "2/14 07:05" */
export function monthDayTime(ms: number): string {
  const at = new Date(ms);
  return `${monthDay(ms)} ${twoDigits(at.getHours())}:${twoDigits(at.getMinutes())}`;
}

/** "2025/2/14" */
export const yearMonthDay = (ms: number): string => `${new Date(ms).getFullYear()}/${monthDay(ms)}`;

/** "1:02" for an hour and two minutes. */
export const hoursMinutes = (seconds: number): string => `${Math.floor(seconds / 3600)}:${twoDigits(Math.floor((seconds % 3600) / 60))}`;

/** "1:02:05", and "2:05" below an hour. */
export const stopwatch = (seconds: number): string =>
  seconds < 3600
    ? `${Math.floor(seconds / 60)}:${twoDigits(Math.floor(seconds % 60))}`
    : `${hoursMinutes(seconds)}:${twoDigits(Math.floor(seconds % 60))}`;

/** "12.3 km" */
export const kilometres = (metres: number): string => `${(metres / 1000).toFixed(1)} km`;

/** "1898 m", and "—" for an elevation that is not known. */
export const elevation = (metres: number | null): string => (metres === null ? '—' : `${roundHalfUp(metres)} m`);

/** "12,345" */
export const thousands = (value: number): string => String(value).replace(/\B(?=(\d{3})+$)/g, ',');
