import { compass8 } from '@/conditions/wind';
import { fmtClock } from '@/core/calendar';

/** The items that apply. */
export const listed = (items: readonly (string | false | null | undefined)[], by = '; '): string => items.filter((item) => item).join(by);

export const clockSpan = (fromH: number, toH: number): string => `${fmtClock(fromH)}–${fmtClock(toH)}`;

/** A figure with the direction behind it, when that is known. */
export const withDirection = (figure: string, deg: number | null): string => listed([figure, compass8(deg)], ' ');
