import { freshness } from '@/core/freshness';
import { isRecord } from '@/core/json';
import { type PlanCell, planCell, type TourPlan } from './tourPlan';
import { noForecastIn } from './weather/planConditions';

/** A plan from storage, from whatever version saved it: each block, and each cell of one, may be missing. */
export type StoredPlan = Pick<TourPlan, 'meta'> & { [Block in keyof TourPlan]?: unknown };

const NONE = planCell('certain', '', null);
const NO_TEXT = planCell('certain', '', '');
const UNKNOWN_AGE = freshness('transcript', null, null);

const META = { areaName: NO_TEXT, region: NO_TEXT, summitM: planCell('certain', '', 0), dataMode: NO_TEXT, generatedAt: '' };
const ROUTE = {
  name: NONE,
  lengthM: NONE,
  verticalM: NONE,
  maxSlope: NONE,
  aspect: NONE,
  band: NONE,
  ates: NONE,
  difficulty: NONE,
};
const CONDITIONS = {
  fetchedAt: null,
  hoursFetchedAt: null,
  tempC: NONE,
  tMaxC: NONE,
  tMinC: NONE,
  newSnowCm: NONE,
  fallen24Cm: NONE,
  depthCm: NONE,
  windKmh: NONE,
  windFromDeg: NONE,
  gustKmh: NONE,
  precipMm: NONE,
  freezingLevelM: NONE,
  drynessIdx: NONE,
  altitudeBands: planCell('model', '', []),
  windLoadedAspectDeg: NONE,
};

/** The plan as this version would have saved it. */
export const restorePlan = (stored: StoredPlan): TourPlan => withPlanProvenance(wholePlan(stored));

/**
 * The plan in the form that every screen relies on. What it lacks reads as unknown. Only the pace and the scope of the forecast
 * stay without a value: none would be true, and whoever reads them in a saved plan expects that.
 */
function wholePlan(stored: StoredPlan): TourPlan {
  const conditions = filled(CONDITIONS, stored.conditions);
  const logistics = filled({ parkingUnavailable: !stored.logistics }, stored.logistics);
  const plan: { [Block in keyof TourPlan]: unknown } = {
    ...stored,
    meta: filled(META, stored.meta),
    route: stored.route ? filled(ROUTE, stored.route) : null,
    bakedUnavailable: stored.bakedUnavailable ?? stored.route === undefined,
    terrain: { sections: listCell(filled({}, stored.terrain).sections), routeRisk: null },
    terrainTrust: cellOrNull(stored.terrainTrust),
    time: cellOrNull(stored.time),
    pace: cellOrNull(stored.pace),
    daylight: cellOrNull(stored.daylight),
    window: cellOrNull(stored.window),
    outlook: cellOrNull(stored.outlook),
    history: cellOrNull(stored.history),
    sun: cellOrNull(stored.sun),
    delta: null,
    reach: cellOrNull(stored.reach),
    reachUnavailable: stored.reachUnavailable ?? stored.reach === undefined,
    conditions: { ...conditions, unavailable: conditions.unavailable ?? noForecastIn(conditions) },
    danger: stored.danger ?? planCell('human', '', 0),
    rose: stored.rose ?? planCell('human', '', null),
    transcriptAge: filled({ danger: UNKNOWN_AGE, rose: UNKNOWN_AGE }, stored.transcriptAge),
    roseCrossCheck: cellOrNull(stored.roseCrossCheck),
    hazards: listCell(stored.hazards),
    logistics: { ...logistics, parking: listCell(logistics.parking) },
    decisionSupport: listIn(stored.decisionSupport),
    humanDecisions: listIn(stored.humanDecisions),
  };
  return plan as TourPlan;
}

/** The stored block with the blank's cells where it has none. */
function filled<Blank extends object>(blank: Blank, stored: unknown): Blank & Record<string, unknown> {
  const block = isRecord(stored) ? stored : {};
  const cells = Object.entries(blank).map(([name, cell]) => [name, block[name] ?? cell]);
  return { ...block, ...Object.fromEntries(cells) };
}

const cellOrNull = (cell: unknown) => (isRecord(cell) && isRecord(cell.value) ? cell : null);
const listIn = (value: unknown) => (Array.isArray(value) ? value : []);
const listCell = (cell: unknown) => (isRecord(cell) && Array.isArray(cell.value) ? cell : planCell('certain', '', []));

/**
 * Marks what the app works out by itself as estimates, which some versions stored as facts, and drops return figures of the first
 * model, which rated them by rules that are gone.
 */
function withPlanProvenance(plan: TourPlan): TourPlan {
  return {
    ...plan,
    route: plan.route && { ...plan.route, ates: estimated(plan.route.ates) },
    terrain: { ...plan.terrain, sections: estimated(plan.terrain.sections) },
    time: estimated(plan.time),
    pace: estimated(plan.pace),
    daylight: estimated(plan.daylight),
    window: estimated(plan.window),
    sun: estimated(plan.sun),
    roseCrossCheck: estimated(plan.roseCrossCheck),
    reach: estimated(plan.reach),
    ...(isOfFirstReachModel(plan) && { reach: null, reachUnavailable: true, reachPreV2: true }),
  };
}

function isOfFirstReachModel({ reach }: TourPlan): boolean {
  if (!reach?.value || reach.value.sampled === 0) return false;
  return reach.value.maxPushM === undefined || reach.value.maxSlopeDeg === undefined;
}

const estimated = <Cell extends PlanCell<unknown> | null>(cell: Cell): Cell =>
  cell && cell.tier !== 'suspect' ? { ...cell, tier: 'estimate' } : cell;
