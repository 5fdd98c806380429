import { areaById } from '@/core/areas/areas';
import { areaHazards } from '@/core/areas/hazards';
import { freshness } from '@/core/freshness';
import { daylightBudget } from './daylight';
import { nearestParking } from './nearestParking';
import { munterTime, PLAN_PACE } from './pace';
import type { PlanCell, PlanConditions, TourPlan } from './tourPlan';
import { planWindow } from './window';

export const cell = <Value>(value: Value): PlanCell<Value> => ({ value, tier: 'certain', source: '' });

const AREA = areaById('tokachidake')!;
const DATE = '2027-01-16';
const TODAY = '2027-01-15';
const ROUTE = { lengthM: 9420, verticalM: 1117 };
const ESTIMATE = munterTime(ROUTE.lengthM, ROUTE.verticalM)!;
const SUN = { sunriseH: 7.05, sunsetH: 16.3 };
const UNKNOWN = cell(null);

const NO_FORECAST: PlanConditions = {
  scope: 'day',
  retrievalVersion: 1,
  fetchedAt: null,
  hoursFetchedAt: null,
  tempC: UNKNOWN,
  tMaxC: UNKNOWN,
  tMinC: UNKNOWN,
  newSnowCm: UNKNOWN,
  fallen24Cm: UNKNOWN,
  depthCm: UNKNOWN,
  windKmh: UNKNOWN,
  windFromDeg: UNKNOWN,
  gustKmh: UNKNOWN,
  precipMm: UNKNOWN,
  freezingLevelM: UNKNOWN,
  drynessIdx: UNKNOWN,
  altitudeBands: cell([]),
  windLoadedAspectDeg: UNKNOWN,
  unavailable: true,
};

/** A whole plan without a forecast, made on the eve of the tour; for tests and the gallery. */
export const TOKACHIDAKE_PLAN: TourPlan = {
  meta: {
    areaId: cell(AREA.id),
    areaName: cell(AREA.name),
    region: cell(AREA.region),
    summitM: cell(AREA.summitM),
    dataMode: cell('curated'),
    date: cell(DATE),
    generatedAt: '2027-01-15T09:30:00.000Z',
  },
  route: {
    name: cell('三段山ルート / Sandan ridge'),
    lengthM: cell(ROUTE.lengthM),
    verticalM: cell(ROUTE.verticalM),
    maxSlope: cell(33.4),
    aspect: cell('NW'),
    band: cell('alpine'),
    ates: cell('Complex'),
    difficulty: UNKNOWN,
  },
  bakedUnavailable: false,
  terrain: { sections: cell([]), routeRisk: null },
  terrainTrust: null,
  time: cell(ESTIMATE),
  pace: cell({
    basis: 'textbook',
    rateUp: PLAN_PACE.rateUp,
    textbookRateUp: PLAN_PACE.rateUp,
    personal: null,
    qualified: 0,
    tooSmall: 0,
    implausible: 0,
    needed: 3,
    altRateUp: null,
    altTotalH: null,
    altMarginH: null,
    marginConflict: false,
  }),
  daylight: cell(daylightBudget(SUN, ESTIMATE)!),
  window: cell(planWindow(6.5, ESTIMATE, SUN, [])!),
  outlook: null,
  history: null,
  sun: null,
  delta: null,
  reach: cell({
    hasBake: true,
    origin: 'baked',
    homeLabel: '望岳台 / 吹上温泉',
    maxClimbM: 43,
    maxPushM: 1240,
    maxSlopeDeg: 31,
    worstBucket: 'amber',
    crossesWarnLine: false,
    sampled: 120,
    offGrid: 0,
    unreachable: 0,
    clusterCount: 2,
  }),
  reachUnavailable: false,
  conditions: NO_FORECAST,
  danger: cell(3),
  rose: cell(null),
  transcriptAge: { danger: freshness('transcript', TODAY, TODAY), rose: freshness('transcript', null, TODAY) },
  roseCrossCheck: null,
  hazards: cell(areaHazards(AREA.id, 'ja').map((hazard) => ({ ...hazard, alertAge: freshness('alert', hazard.asOf, TODAY) }))),
  logistics: {
    parking: cell(
      nearestParking(AREA.center, [
        { name: '望岳台 駐車場', lat: 43.4617, lon: 142.6452 },
        { lat: 43.4382, lon: 142.6265 },
      ]),
    ),
    parkingUnavailable: false,
  },
  decisionSupport: [...(AREA.sources ?? [])],
  humanDecisions: [],
};
