import { selectedArea } from '@/core/areas/areas';
import { dateAtOffset, JST_OFFSET_H } from '@/core/calendar';
import { routeTerrainTrust } from '@/core/trust';
import { buildTourPlan } from '@/plan/buildTourPlan';
import type { PlanWaypoint } from '@/plan/exports/planLine';
import type { TourPlan } from '@/plan/tourPlan';

const AREA = selectedArea('tokachidake');
const CAR_PARK = { name: '望岳台 Bogakudai', lat: 43.4617, lon: 142.6452 };
export const SAMPLE_LINE = [
  { lat: CAR_PARK.lat, lon: CAR_PARK.lon, eleM: 930 },
  { lat: AREA.center[1], lon: AREA.center[0], eleM: AREA.summitM },
];
export const SAMPLE_WAYPOINTS: PlanWaypoint[] = [{ ...CAR_PARK, kind: 'parking' }];

/** A made-up line up a real mountain, today and without signal. For the gallery. */
export function samplePlan(): TourPlan {
  const today = dateAtOffset(Date.now(), JST_OFFSET_H);
  return buildTourPlan({
    area: AREA,
    date: today,
    todayJst: today,
    isFuture: false,
    generatedAt: new Date().toISOString(),
    locale: 'ja',
    route: {
      name: '見本 Sample',
      lengthM: 8900,
      verticalM: 1147,
      maxSlope: null,
      aspect: null,
      band: null,
      ates: null,
      difficulty: null,
      segs: [],
      trust: routeTerrainTrust([], null),
    },
    bakedUnavailable: false,
    reach: null,
    reachUnavailable: true,
    danger: 0,
    dangerAsOf: null,
    rose: null,
    roseAsOf: null,
    startH: 7,
    paceRead: null,
    useMyPace: false,
    daylight: null,
    daylightOrigin: 'device',
    hours: [],
    hoursFetchedAt: null,
    wxToday: null,
    levels: [],
    wxDay: null,
    ensemble: null,
    outlookDates: [],
    models: null,
    sunDays: [],
    wxWindow: [],
    todayDate: today,
    parking: [CAR_PARK],
    parkingUnavailable: false,
    savedPlan: null,
  });
}
