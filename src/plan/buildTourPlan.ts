import { areaHazards } from '@/core/areas/hazards';
import type { RouteSection } from '@/core/route';
import { hazardCell } from './hazardCell';
import { humanDecisions } from './humanDecisions';
import { planDelta } from './planDelta';
import { PT_PARKING_OK, PT_PARKING_UNAVAILABLE, PT_REACH_BAKED, PT_REACH_USER } from './planNotes';
import { nearestParking } from './route/nearestParking';
import { routeBlocks } from './route/routeBlocks';
import { buildPlanSun, type PlanSun, SUN_MAX_SLOPES } from './time/sunOnSlopes';
import { timeBlocks } from './time/timeBlocks';
import type { TourWindow } from './time/tourWindow';
import { type PlanMeta, planCell, type TourPlan } from './tourPlan';
import type { TourPlanInput } from './tourPlanInput';
import { transcripts } from './transcripts';
import { buildHistory, HIST_SNOW_CM, HIST_WIND_KMH, type PlanHistory } from './weather/history';
import { planOutlook } from './weather/outlook';
import { planConditions } from './weather/planConditions';

/**
 * The plan of one peak and date. It asks nobody and reads no clock, so that equal inputs give equal plans. What is missing
 * is left out and named; what only the user can decide is handed back.
 */
export function buildTourPlan(input: TourPlanInput): TourPlan {
  const { area, reach, reachUnavailable, bakedUnavailable, savedPlan } = input;
  const decisionSupport = [...(area.sources ?? [])];
  const covered = decisionSupport.some(({ kind }) => kind === 'bulletin');
  const ofRoute = routeBlocks(input, covered);
  const ofTime = timeBlocks(input);
  const outlook = planOutlook(
    input.outlookDates[0] ?? input.date,
    input.outlookDates,
    input.models,
    input.sunDays,
    ofTime.time?.value ?? null,
  );
  const history = buildHistory(input.wxWindow, input.date, input.todayDate || input.date);
  const sun = sunOnSections(input, ofRoute.terrain.sections.value, ofTime.window?.value ?? null);
  const equipment = tidy(input.equipment ?? []);

  const plan: TourPlan = {
    meta: metaOf(input),
    bakedUnavailable,
    ...ofRoute,
    ...ofTime,
    outlook:
      outlook &&
      planCell(
        'model',
        'Open-Meteo (ECMWF · GFS · ICON · JMA)',
        outlook,
        'calendar order — never ranked, never scored; the spread is what the blended daily number hides',
      ),
    history: history && planCell('model', 'Open-Meteo (past days, model reconstruction)', history, historyNote(history)),
    sun:
      sun &&
      planCell(
        'estimate',
        'astronomy × DEM aspect (baked)',
        sun,
        "the slope's own plane against the sun on a CLEAR sky — it does not know the shadow the ridge above throws, and it says nothing about what the sun does to the snow",
      ),
    delta: null,
    reach:
      reach &&
      (reach.origin === 'user'
        ? planCell('estimate', 'DEM reachability (from your start point)', reach, PT_REACH_USER)
        : planCell('estimate', 'DEM reachability (baked)', reach, PT_REACH_BAKED)),
    reachUnavailable,
    conditions: planConditions(input),
    ...transcripts(input, covered),
    hazards: hazardCell(areaHazards(input.area.id, input.locale), input.todayJst),
    ...(equipment.length > 0 && { equipment: planCell('human', 'your pre-trip checklist', equipment) }),
    logistics: parkingOf(input),
    decisionSupport,
    humanDecisions: [],
  };
  const delta = planDelta(savedPlan, plan);
  if (delta) {
    plan.delta = planCell(
      'certain',
      'your saved snapshot vs this one',
      delta,
      'arithmetic between two snapshots at the precision they were shown to you — a forecast changing its mind is not the weather changing, and finding no difference is not a second opinion',
    );
  }
  plan.humanDecisions = humanDecisions(plan);
  return plan;
}

function metaOf({ area, date, generatedAt }: TourPlanInput): PlanMeta {
  const isGlobal = area.source === 'global';
  return {
    areaId: planCell('certain', 'app', area.id),
    areaName: planCell('certain', 'curated', area.name),
    region: planCell('certain', 'curated', area.region),
    summitM: planCell('certain', 'DEM (baked)', area.summitM),
    dataMode: isGlobal
      ? planCell('certain', 'app', 'global', 'user-added peak — no curated routes or bulletin; plan is self-reliant')
      : planCell('certain', 'app', 'curated'),
    date: planCell('certain', 'input', date),
    generatedAt,
  };
}

function historyNote({ days, forecastN }: PlanHistory): string {
  const counts = `counts use ≥${HIST_SNOW_CM} cm for a snow day and ≥${HIST_WIND_KMH} km/h for a wind day, at the peak coordinate — this is what the WEATHER did, never what the snowpack became`;
  return forecastN > 0 ? `${counts}; ${forecastN} of these ${days.length} days have not happened yet and are still forecast` : counts;
}

/** The steepest sections, in the order of the route. */
function sunOnSections(
  { area, date, daylight }: TourPlanInput,
  sections: readonly RouteSection[],
  window: TourWindow | null,
): PlanSun | null {
  const steepest = sections
    .map(({ maxSlope: slopeDeg, aspectDeg, band }, i) => ({ i, slopeDeg, aspectDeg, band }))
    .sort((a, b) => b.slopeDeg - a.slopeDeg)
    .slice(0, SUN_MAX_SLOPES)
    .sort((a, b) => a.i - b.i);
  return buildPlanSun(area.center, date, steepest, daylight, window, { totalN: sections.length });
}

const parkingOf = ({ area, parking, parkingUnavailable }: TourPlanInput): TourPlan['logistics'] => ({
  parking: parkingUnavailable
    ? planCell('certain', 'OSM (baked data unavailable)', nearestParking(area.center, parking), PT_PARKING_UNAVAILABLE)
    : planCell('certain', 'OSM', nearestParking(area.center, parking), PT_PARKING_OK),
  parkingUnavailable,
});

const tidy = (texts: readonly string[]): string[] => [
  ...new Set(texts.map((text) => text.trim().replace(/\s+/g, ' ')).filter((text) => text !== '')),
];
