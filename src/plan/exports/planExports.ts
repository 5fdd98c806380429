import type { PlanLinePoint } from '@/core/routeLine';
import type { Lang } from '@/core/text/text';
import type { TourPlan } from '@/plan/tourPlan';
import { planToTodoke } from './climbingPlan';
import { planFileName, planStem } from './fileNames';
import { type PlanWaypoint, planToGpx, planToKml } from './planGpxKml';
import { GPX_FILE, KML_FILE, shareFile } from './shareFile';
import { planToShareText } from './shareText';

// Each answers false when there is nothing to export or it could not be shared.

const TEXT_FILE = { mimeType: 'text/plain', uti: 'public.plain-text' };

/** The plan as a text for somebody at home. */
export const exportPlanShare = async (plan: TourPlan, lang: Lang): Promise<boolean> =>
  shareFile(planFileName(plan, 'txt'), planToShareText(plan, lang), { ...TEXT_FILE, title: 'Trip plan' });

/** The draft of the climbing plan. */
export const exportTodoke = async (plan: TourPlan): Promise<boolean> =>
  shareFile(`${planStem(plan, 'todoke')}.txt`, planToTodoke(plan), { ...TEXT_FILE, title: '登山届(下書き)' });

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
