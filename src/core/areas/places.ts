import type { FeatureCollection, Geometry, Position } from 'geojson';
import { FLAT_M_PER_DEG, flatBearingDeg, flatDistanceM, type Place } from '@/core/geo';

export type FacilityKind = 'building' | 'piste' | 'lift' | 'pylon' | 'station' | 'parking' | 'hut' | 'road';

export type FacilityProperties = {
  kind?: FacilityKind;
  name?: string;
  /** The class on OpenStreetMap, such as chair_lift. */
  cls?: string;
  /** Height of a building, and where it came from. */
  h?: number;
  hsrc?: string;
  diff?: string;
};

/** What OpenStreetMap knows of a ski area. A lift is a line from one terminal to the other. */
export type ResortOsm = FeatureCollection<Geometry | null, FacilityProperties | null>;

type Collection = ResortOsm | null | undefined;

export type NearPlace = {
  name: string | null;
  cls: string | null;
  distM: number;
  /** From the position that was asked about. */
  bearingDeg: number;
  /** The place's nearest point. */
  lon: number;
  lat: number;
};

export type WhereAmI = { piste: NearPlace | null; lift: NearPlace | null; parking: NearPlace | null; hut: NearPlace | null };
export type WhereRow = { kind: keyof WhereAmI; near: NearPlace };
export type PisteLine = { name?: string; kind: string; pts: Position[] };
export type ParkingSpot = { name?: string; lat: number; lon: number };

export const PISTE_HORIZON_M = 400;
export const HORIZON_M = 1500;
/** How high the map draws a building of unknown height. */
export const MASSING_H_M = 8;

export const PISTE_DIFF_COLOR: Readonly<Record<string, string>> = {
  easy: '#2f9e5b',
  intermediate: '#d93a3a',
  advanced: '#11151b',
  expert: '#11151b',
};

type Hit = Place & { distM: number };
type Search = (geometry: Geometry, from: Place, radiusM: number) => Hit | null;

/** The nearest facility of each kind. Of a lift only its terminals count: between them one cannot get on. */
export function whereAmI(collection: Collection, lat: number, lon: number): WhereAmI {
  const from = { lon, lat };
  return {
    piste: nearestByKind(collection, 'piste', from, PISTE_HORIZON_M, nearestOf),
    lift: nearestLift(collection, lat, lon),
    parking: nearestByKind(collection, 'parking', from, HORIZON_M, nearestOf),
    hut: nearestByKind(collection, 'hut', from, HORIZON_M, nearestOf),
  };
}

/** On a ski area its runs and lifts say where one is; elsewhere huts and car parks do. */
export function whereRows(where: WhereAmI | null | undefined): WhereRow[] {
  const rows = (...kinds: (keyof WhereAmI)[]) =>
    kinds.flatMap((kind) => {
      const near = where?.[kind];
      return near ? [{ kind, near }] : [];
    });
  const skiing = rows('piste', 'lift');
  return skiing.length > 0 ? skiing : rows('hut', 'parking');
}

export const nearestLift = (collection: Collection, lat: number, lon: number, radiusM = HORIZON_M): NearPlace | null =>
  nearestByKind(collection, 'lift', { lon, lat }, radiusM, liftTerminalHit);

/** The named runs and lifts to label around a position, nearest first and not too close to one another. */
export function nearbyLabels(collection: Collection, lat: number, lon: number, radiusM = 600, maxCount = 4, minSepM = 0): NearPlace[] {
  const from = { lon, lat };
  const candidates: NearPlace[] = [];
  for (const { properties, geometry } of featuresOf(collection)) {
    if (!geometry || !properties?.name || (properties.kind !== 'piste' && properties.kind !== 'lift')) continue;
    const search = properties.kind === 'lift' && geometry.type === 'LineString' ? liftTerminalHit : nearestOf;
    const hit = search(geometry, from, radiusM);
    if (hit) candidates.push(toNear(properties, from, hit));
  }
  const taken: NearPlace[] = [];
  for (const place of candidates.sort((a, b) => a.distM - b.distM)) {
    if (taken.length >= maxCount) break;
    const isKnown = taken.some(({ name, cls }) => name === place.name && cls === place.cls);
    const isCrowded = taken.some((other) => flatDistanceM(other.lat, other.lon, place.lat, place.lon) < minSepM);
    if (!isKnown && !isCrowded) taken.push(place);
  }
  return taken;
}

/** Whether there is more than roads. */
export const hasFacilities = (collection: Collection): boolean =>
  featuresOf(collection).some(({ properties }) => properties && properties.kind !== 'road');

/** The building's height was measured, not guessed. */
export const heightIsRecorded = ({ hsrc }: FacilityProperties): boolean => hsrc === 'm' || hsrc === 'l';

export const pisteColor = (difficulty: string | null | undefined): string | null =>
  difficulty && Object.hasOwn(PISTE_DIFF_COLOR, difficulty) ? PISTE_DIFF_COLOR[difficulty]! : null;

export function pisteLines(collection: Collection): PisteLine[] {
  return featuresOf(collection).flatMap(({ properties, geometry }) => {
    if (properties?.kind !== 'piste' || geometry?.type !== 'LineString' || geometry.coordinates.length < 2) return [];
    return { ...(properties.name && { name: properties.name }), kind: properties.cls || 'piste', pts: geometry.coordinates };
  });
}

/** Car parks mapped as points, those nearest the centre first when one is given. */
export function parkingFromOsm(collection: Collection, centre?: readonly [lon: number, lat: number], limit = 6): ParkingSpot[] {
  const spots = featuresOf(collection).flatMap(({ properties, geometry }) => {
    if (properties?.kind !== 'parking' || geometry?.type !== 'Point') return [];
    const [lon, lat] = geometry.coordinates;
    if (!Number.isFinite(lon) || !Number.isFinite(lat)) return [];
    return { ...(properties.name && { name: properties.name }), lat: lat!, lon: lon! };
  });
  if (centre) {
    const distanceM = (spot: ParkingSpot) => flatDistanceM(centre[1], centre[0], spot.lat, spot.lon);
    spots.sort((a, b) => distanceM(a) - distanceM(b));
  }
  return spots.slice(0, Math.max(0, limit));
}

/** A bearing as seen by somebody who faces the heading: -180 to 180, negative to the left. */
export const relativeBearing = (bearingDeg: number, headingDeg: number | null | undefined): number | null =>
  headingDeg == null ? null : ((((bearingDeg - headingDeg) % 360) + 540) % 360) - 180;

const featuresOf = (collection: Collection): ResortOsm['features'] => (Array.isArray(collection?.features) ? collection.features : []);

/** Each find narrows the search, so that features farther away fall out before any distance is worked out. */
function nearestByKind(collection: Collection, kind: FacilityKind, from: Place, radiusM: number, search: Search): NearPlace | null {
  let best: Hit | null = null;
  let properties: FacilityProperties | null = null;
  for (const feature of featuresOf(collection)) {
    if (feature.properties?.kind !== kind || !feature.geometry) continue;
    const hit = search(feature.geometry, from, best ? best.distM : radiusM);
    if (hit && (!best || hit.distM < best.distM)) {
      best = hit;
      properties = feature.properties;
    }
  }
  return best && properties && toNear(properties, from, best);
}

const toNear = ({ name, cls }: FacilityProperties, from: Place, { lon, lat, distM }: Hit): NearPlace => ({
  name: name || null,
  cls: cls || null,
  distM,
  bearingDeg: flatBearingDeg(from.lat, from.lon, lat, lon),
  lon,
  lat,
});

/** The nearest point of a feature; of a polygon, of its outline. */
function nearestOf(geometry: Geometry, from: Place, radiusM: number): Hit | null {
  if (geometry.type === 'Point') return pointHit(geometry.coordinates, from, radiusM);
  if (geometry.type === 'LineString') return lineHit(geometry.coordinates, from, radiusM);
  if (geometry.type === 'Polygon') return lineHit(geometry.coordinates[0] ?? [], from, radiusM);
  return null;
}

function liftTerminalHit(geometry: Geometry, from: Place, radiusM: number): Hit | null {
  if (geometry.type !== 'LineString' || geometry.coordinates.length === 0) return null;
  const start = pointHit(geometry.coordinates[0]!, from, radiusM);
  const end = pointHit(geometry.coordinates.at(-1)!, from, radiusM);
  return start && end ? (end.distM < start.distM ? end : start) : (start ?? end);
}

function pointHit(point: Position, from: Place, radiusM: number): Hit | null {
  const lon = point[0]!;
  const lat = point[1]!;
  if (Math.abs(lat - from.lat) * FLAT_M_PER_DEG > radiusM) return null;
  const distM = flatDistanceM(from.lat, from.lon, lat, lon);
  return distM <= radiusM ? { lon, lat, distM } : null;
}

/** Plain loops on plain numbers: this runs over every run of a resort at each new position. */
function lineHit(line: readonly Position[], from: Place, radiusM: number): Hit | null {
  const mPerLon = FLAT_M_PER_DEG * Math.cos((from.lat * Math.PI) / 180);
  let west = Number.POSITIVE_INFINITY;
  let south = Number.POSITIVE_INFINITY;
  let east = Number.NEGATIVE_INFINITY;
  let north = Number.NEGATIVE_INFINITY;
  for (let i = 0; i < line.length; i++) {
    const lon = line[i]![0]!;
    const lat = line[i]![1]!;
    if (lon < west) west = lon;
    if (lon > east) east = lon;
    if (lat < south) south = lat;
    if (lat > north) north = lat;
  }
  if ((west - from.lon) * mPerLon > radiusM || (from.lon - east) * mPerLon > radiusM) return null;
  if ((south - from.lat) * FLAT_M_PER_DEG > radiusM || (from.lat - north) * FLAT_M_PER_DEG > radiusM) return null;

  let bestSq = Number.POSITIVE_INFINITY;
  let bestX = 0;
  let bestY = 0;
  // In metres from the position. A single vertex is a segment without length.
  let startX = (line[0]![0]! - from.lon) * mPerLon;
  let startY = (line[0]![1]! - from.lat) * FLAT_M_PER_DEG;
  for (let i = Math.min(1, line.length - 1); i < line.length; i++) {
    const endX = (line[i]![0]! - from.lon) * mPerLon;
    const endY = (line[i]![1]! - from.lat) * FLAT_M_PER_DEG;
    const alongX = endX - startX;
    const alongY = endY - startY;
    const lengthSq = alongX * alongX + alongY * alongY;
    const t = lengthSq > 0 ? Math.min(1, Math.max(0, -(startX * alongX + startY * alongY) / lengthSq)) : 0;
    const x = startX + t * alongX;
    const y = startY + t * alongY;
    const distSq = x * x + y * y;
    if (distSq < bestSq) {
      bestSq = distSq;
      bestX = x;
      bestY = y;
    }
    startX = endX;
    startY = endY;
  }
  const distM = Math.sqrt(bestSq);
  return distM <= radiusM ? { lon: from.lon + bestX / mPerLon, lat: from.lat + bestY / FLAT_M_PER_DEG, distM } : null;
}
