import type { CloudHour } from '@/conditions/cloudHour';
import { roundHalfUp, sumKnown } from '@/core/numbers';
import type { SunTimes } from '@/core/sun';
import type { DaylightBudget } from './daylight';
import type { TimeEstimate } from './pace';

/** One forecast hour of the plan's date. */
export type PlanHour = {
  /** 0 to 23. */
  h: number;
  /** The larger of low and middle cloud. */
  cloudPct: number | null;
  summitInCloud: boolean | null;
  windKmh: number | null;
  windFromDeg: number | null;
  tempC: number | null;
  snowCm: number | null;
};

/** The hours from departure to return, and the forecast within them. */
export type TourWindow = {
  startH: number;
  /** Above 24 when the return falls on the next day; for a clock text take its `hourOfDay`. */
  endH: number;
  tourH: number;
  nextDay: boolean;
  /** Positive when the return falls after sunset. */
  vsSunsetH: number | null;
  hours: PlanHour[];
  /** Null when one of the hours does not say. */
  inCloudH: number | null;
  snowCm: number | null;
  maxWindKmh: number | null;
};

/** What the clock shows at an hour of the tour: 1.5 at 25.5, in the night after it. */
export const hourOfDay = (hour: number): number => hour % 24;

/** How much daylight is left when the tour ends. */
export type DaylightMargin = {
  /** Negative when it ends in the dark. */
  hours: number;
  /** When the return falls. While no departure is known: whether the tour's length leaves some of the day's to `spare`. */
  kind: 'beforeSunset' | 'afterSunset' | 'spare' | 'exceeds';
};

export function daylightMargin(daylight: DaylightBudget | null | undefined, window: TourWindow | null | undefined): DaylightMargin | null {
  if (window) {
    const { vsSunsetH } = window;
    return vsSunsetH === null ? null : { hours: 0 - vsSunsetH, kind: vsSunsetH > 0 ? 'afterSunset' : 'beforeSunset' };
  }
  const marginH = daylight?.marginH ?? null;
  return marginH === null ? null : { hours: marginH, kind: marginH < 0 ? 'exceeds' : 'spare' };
}

export function planHoursFor(date: string, hours: readonly CloudHour[]): PlanHour[] {
  return hours.flatMap((hour) => {
    const h = Number.parseInt(hour.time.slice(11, 13), 10);
    if (!hour.time.startsWith(date) || Number.isNaN(h)) return [];
    const { lowPct, midPct, summitInCloud, windKmh, windFromDeg, tempC, snowCm } = hour;
    const cloudPct = lowPct === null || midPct === null ? null : Math.max(lowPct, midPct);
    return { h, cloudPct, summitInCloud, windKmh, windFromDeg, tempC, snowCm };
  });
}

export function planWindow(
  startH: number | null,
  estimate: TimeEstimate | null,
  sun: SunTimes | null,
  dayHours: readonly PlanHour[],
): TourWindow | null {
  if (startH === null || !Number.isFinite(startH) || estimate === null) return null;
  const endH = startH + estimate.totalH;
  const hours = dayHours.filter(({ h }) => h >= Math.floor(startH) && h <= endH);
  const winds = hours.map(({ windKmh }) => windKmh).filter((kmh) => kmh !== null);
  return {
    startH,
    endH,
    tourH: estimate.totalH,
    nextDay: endH >= 24,
    vsSunsetH: sun && roundHalfUp(endH - sun.sunsetH, 1),
    hours,
    inCloudH: hours.some(({ summitInCloud }) => summitInCloud === null)
      ? null
      : hours.filter(({ summitInCloud }) => summitInCloud === true).length,
    snowCm: sumKnown(
      hours.map(({ snowCm }) => snowCm),
      1,
    ),
    maxWindKmh: winds.length === 0 ? null : roundHalfUp(Math.max(...winds)),
  };
}
