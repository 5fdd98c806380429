import type { AreaHazard } from '@/core/areas/hazards';
import { type Freshness, freshness } from '@/core/freshness';
import { PT_ALERT_UNKNOWN, ptAlertFresh, ptAlertStale } from './planNotes';
import { type PlanCell, type PlanHazard, type PlanNote, planCell } from './tourPlan';

/** The standing hazards of a peak, and how old their confirmation is on a day in Japan. */
export function hazardCell(hazards: readonly AreaHazard[], todayJst: string): PlanCell<PlanHazard[]> {
  const aged = hazards.map((hazard) => ({ ...hazard, alertAge: freshness('alert', hazard.asOf, todayJst) }));
  return planCell('certain', 'JMA / official (curated)', aged, alertNote(aged.map(({ alertAge }) => alertAge)));
}

/** Speaks of the confirmation that is the least sure: one without a date, else the oldest. */
function alertNote([first, ...others]: readonly Freshness[]): PlanNote | null {
  if (!first) return null;
  const doubt = ({ unknown, ageDays }: Freshness) => (unknown ? Number.POSITIVE_INFINITY : (ageDays ?? 0));
  const { asOf, ageDays, stale } = others.reduce((least, age) => (doubt(age) > doubt(least) ? age : least), first);
  if (asOf === null || ageDays === null) return PT_ALERT_UNKNOWN;
  return stale ? ptAlertStale(asOf, ageDays) : ptAlertFresh(asOf, ageDays);
}
