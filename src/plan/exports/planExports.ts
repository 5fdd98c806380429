import type { PlanLinePoint } from '@/core/routeLine';
import type { Lang } from '@/core/text/text';
import type { TourPlan } from '@/plan/tourPlan';
import { planFileName } from './fileNames';
import { type PlanWaypoint, planToGpx, planToKml } from './planLine';
import { GPX_FILE, KML_FILE, shareFile } from './shareFile';

// Each answers false when there is nothing to export or it could not be shared.

export async function exportPlanGpx(
  plan: TourPlan,
  line: readonly PlanLinePoint[],
  waypoints: readonly PlanWaypoint[],
  lang: Lang,
): Promise<boolean> {
  const gpx = planToGpx(plan, line, waypoints, lang);
  return gpx !== null && shareFile(planFileName(plan, 'gpx'), gpx, GPX_FILE);
}

export async function exportPlanKml(
  plan: TourPlan,
  line: readonly PlanLinePoint[],
  waypoints: readonly PlanWaypoint[],
  lang: Lang,
): Promise<boolean> {
  const kml = planToKml(plan, line, waypoints, lang);
  return kml !== null && shareFile(planFileName(plan, 'kml'), kml, KML_FILE);
}
