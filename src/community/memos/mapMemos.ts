import type { FeatureCollection } from 'geojson';
import { M_PER_DEG_LAT } from '@/core/geo';
import type { MapFix } from '@/recording/position/mapFix';
import type { RouteParams } from '@/ui/appNavigation';

export type MemoPlace = { lat: number; lon: number };
/** A field memo, as far as the map has to know it. */
export type MapMemo = MemoPlace & { id: string };

/** The length of the equator times the 24 pixels around a tap, in metres. */
const TAP_EQUATOR_M = 961_800_400.464;
const TILE_PX = 256;

/** The position that a value holds; null when no memo can lie there. */
export function memoCoordinate(value: unknown): MemoPlace | null {
  const { lat, lon } = (value ?? {}) as Partial<MemoPlace>;
  return isWithin(lat, 85) && isWithin(lon, 180) ? { lat, lon } : null;
}

const isWithin = (value: unknown, limit: number): value is number => Number.isFinite(value) && Math.abs(value as number) <= limit;

const GPS_MAX_AGE_MS = 60_000;
const GPS_FUTURE_TOLERANCE_MS = 30_000;
const GPS_MAX_ACCURACY_M = 100;

/** The user's position when it is fresh and close enough to say where something was seen. */
export function memoGpsCoordinate(fix: MapFix | null, nowMs: number): MemoPlace | null {
  if (!fix || fix.source === 'cached') return null;
  const ageMs = nowMs - fix.timestampMs;
  const isFresh = ageMs >= -GPS_FUTURE_TOLERANCE_MS && ageMs <= GPS_MAX_AGE_MS;
  return isFresh && fix.accuracyM >= 0 && fix.accuracyM <= GPS_MAX_ACCURACY_M ? memoCoordinate(fix) : null;
}

/** A memo to be shown on the map. Every tap that leads there has its own `contextId`, so that the same memo is shown again. */
export type MapMemoContext = MapMemo & { areaId: string; contextId: number };

/** The memo that the way to the map hands over; null without one, or when it lies nowhere on the map. */
export function readMapMemoContext({ fieldMemo, contextId }: NonNullable<RouteParams['Map']> = {}): MapMemoContext | null {
  return fieldMemo && contextId !== undefined && memoCoordinate(fieldMemo) ? { ...fieldMemo, contextId } : null;
}

/** The memo that a tap means, if there is one within 24 pixels; of two equally near ones the later. */
export function nearestMapMemo<Memo extends MapMemo>(memos: readonly Memo[], tap: MemoPlace, zoom: number): Memo | null {
  if (!memoCoordinate(tap) || !Number.isFinite(zoom)) return null;
  const shrink = Math.cos((tap.lat * Math.PI) / 180);
  let nearestM = (TAP_EQUATOR_M * shrink) / (TILE_PX * 2 ** Math.max(0, zoom));
  let nearest: Memo | null = null;
  for (const memo of memos) {
    if (!memoCoordinate(memo)) continue;
    const distanceM = M_PER_DEG_LAT * Math.hypot(memo.lat - tap.lat, (memo.lon - tap.lon) * shrink);
    if (distanceM > nearestM) continue;
    nearest = memo;
    nearestM = distanceM;
  }
  return nearest;
}

export const memoPointsGeoJson = (memos: readonly MapMemo[], focusedId: string | null): FeatureCollection => ({
  type: 'FeatureCollection',
  features: memos.filter(memoCoordinate).map(({ id, lat, lon }) => ({
    type: 'Feature',
    geometry: { type: 'Point', coordinates: [lon, lat] },
    properties: { id, selected: id === focusedId ? 1 : 0 },
  })),
});
