import type { CloudHour } from '@/conditions/cloudHour';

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

/** The hours of a date in the cloud forecast. */
export function planHoursFor(date: string, hours: readonly CloudHour[]): PlanHour[] {
  return hours.flatMap((hour) => {
    const h = Number.parseInt(hour.time.slice(11, 13), 10);
    if (!hour.time.startsWith(date) || Number.isNaN(h)) return [];
    const { lowPct, midPct, summitInCloud, windKmh, windFromDeg, tempC, snowCm } = hour;
    const cloudPct = lowPct === null || midPct === null ? null : Math.max(lowPct, midPct);
    return { h, cloudPct, summitInCloud, windKmh, windFromDeg, tempC, snowCm };
  });
}
