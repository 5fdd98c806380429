import { roundHalfUp } from '@/core/numbers';
import type { SunTimes } from '@/core/sun';
import type { TimeEstimate } from './pace';
import type { TourWindow } from './tourWindow';

/** How much of the day is left once the tour is done. The last three are null without an estimate. */
export type DaylightBudget = SunTimes & {
  daylightH: number;
  tourH: number | null;
  /** Negative when the tour is longer than the daylight. */
  marginH: number | null;
  latestStartH: number | null;
};

export const areUsable = (sun: SunTimes | null): sun is SunTimes =>
  sun !== null && Number.isFinite(sun.sunriseH) && Number.isFinite(sun.sunsetH) && sun.sunsetH > sun.sunriseH;

export function daylightBudget(sun: SunTimes | null, estimate: TimeEstimate | null): DaylightBudget | null {
  if (!areUsable(sun)) return null;
  const { sunriseH, sunsetH } = sun;
  const daylightH = roundHalfUp(sunsetH - sunriseH, 1);
  const tourH = estimate?.totalH ?? null;
  return {
    sunriseH,
    sunsetH,
    daylightH,
    tourH,
    marginH: tourH === null ? null : roundHalfUp(daylightH - tourH, 1),
    latestStartH: tourH === null ? null : sunsetH - tourH,
  };
}

/** How much daylight is left when the tour ends. */
export type DaylightMargin = {
  /** Negative when it ends in the dark. */
  hours: number;
  /** When the return falls. From sunrise, or while no departure is known: whether the tour's length leaves some of the day's to `spare`. */
  kind: 'beforeSunset' | 'afterSunset' | 'spare' | 'exceeds';
};

export function daylightMargin(daylight: DaylightBudget | null | undefined, window: TourWindow | null | undefined): DaylightMargin | null {
  // For a departure at sunrise the length says the same, and stays true when sunrise has passed without one.
  if (window && window.startH !== daylight?.sunriseH) {
    const { vsSunsetH } = window;
    return vsSunsetH === null ? null : { hours: 0 - vsSunsetH, kind: vsSunsetH > 0 ? 'afterSunset' : 'beforeSunset' };
  }
  const marginH = daylight?.marginH ?? null;
  return marginH === null ? null : { hours: marginH, kind: marginH < 0 ? 'exceeds' : 'spare' };
}
