import { type Freshness, freshness } from '@/core/freshness';
import { type Box, haversineM, type Place } from '@/core/geo';
import { routeLonLat } from '@/core/routeLine';
import type { LocalizedText } from '@/core/text/text';
import { type AccessEntry, AREA_ENTRIES, AREA_LIFTS, type LiftOperator } from './accessData';
import { AREAS, type AreaSource, areaById, sourceByKind } from './areas';

export type AccessParkingLot = {
  readonly name: LocalizedText;
  readonly lat: number;
  readonly lon: number;
  readonly capacity?: number;
  readonly capacitySource: string;
};

/** What is on file about getting to a peak. */
export type AreaAccess = {
  areaId: string;
  /** Ids of its entries. */
  entries: string[];
  lifts: readonly LiftOperator[];
  /** No lot has been confirmed yet, for any peak. */
  parking: readonly AccessParkingLot[];
  transport?: AreaSource;
  road?: AreaSource;
  /** Nobody publishes how crowded a mountain is. */
  crowd: null;
  asOf: string;
};

/** Peaks on whose roads the volcano can close the way in: their links come first. */
export const ROAD_ALERT_TOP_AREAS: ReadonlySet<string> = new Set(['tokachidake', 'furanodake', 'sandanyama']);

const ACCESS_ASOF = '2026-09-22';

export const entriesFor = (areaId: string): readonly AccessEntry[] => (Object.hasOwn(AREA_ENTRIES, areaId) ? AREA_ENTRIES[areaId]! : []);

export const entryFreshness = (entry: AccessEntry, today: string): Freshness => freshness('reference', entry.asOf, today);

/** Null for a peak that is in no catalogue. */
export function accessFor(areaId: string): AreaAccess | null {
  const area = areaById(areaId);
  if (!area) return null;
  const transport = sourceByKind(area.sources, 'transport');
  const road = sourceByKind(area.sources, 'road');
  return {
    areaId,
    entries: entriesFor(areaId).map(({ id }) => id),
    lifts: Object.hasOwn(AREA_LIFTS, areaId) ? AREA_LIFTS[areaId]! : [],
    parking: [],
    ...(transport && { transport }),
    ...(road && { road }),
    crowd: null,
    asOf: ACCESS_ASOF,
  };
}

export type NearestEntry = { entry: AccessEntry; km: number };

export const nearestEntries = (areaId: string, start: Place): NearestEntry[] =>
  entriesFor(areaId)
    .map((entry) => ({ entry, km: kmBetween(start, entry) }))
    .sort((a, b) => a.km - b.km);

export const parkingNearStart = ({ parking }: AreaAccess, start: Place, limit = 3): (AccessParkingLot & { km: number })[] =>
  parking
    .map((lot) => ({ ...lot, km: kmBetween(start, lot) }))
    .sort((a, b) => a.km - b.km)
    .slice(0, limit);

/** The lower end of a route; null when it has no valid point. */
export function routeStart(
  { points }: { points: Parameters<typeof routeLonLat>[0] },
  { bbox, metric, ele }: { bbox: Box; metric: readonly [number, number]; ele: readonly [number, number] },
): Place | null {
  const line = routeLonLat(points, bbox, metric, ele[0]);
  const first = line[0];
  const last = line.at(-1);
  if (!first || !last) return null;
  const { lon, lat } = last.eleM < first.eleM ? last : first;
  return { lon, lat };
}

/** The peaks of the catalogue that have an entry. */
export const accessSeededAreaIds = (): string[] => AREAS.map(({ id }) => id).filter((id) => entriesFor(id).length > 0);

const kmBetween = (a: Place, b: Place): number => haversineM(a.lat, a.lon, b.lat, b.lon) / 1000;
