import { type Box, isInBox, isPlace } from '@/core/geo';
import { finite } from '@/core/numbers';

export const MAP_FIX_MAX_AGE_MS = 900_000;
export const MAP_FIX_MAX_ACCURACY_M = 160;
/** How far a phone's clock and its receiver's may disagree. */
export const MAP_FIX_FUTURE_TOLERANCE_MS = 30_000;
export const MAP_FIX_LIVE_MAX_AGE_MS = 60_000;
export const MAP_FIX_RECENT_MAX_AGE_MS = 300_000;
export const MAP_FIX_TICK_MAX_MS = 30_000;
const MAP_FIX_TICK_MIN_MS = 1000;

export type MapFixFreshness = 'live' | 'recent' | 'aging';

export const MAP_FIX_FRESHNESS_COLOR: Record<MapFixFreshness, string> = { live: '#2da3ff', recent: '#8fb2cf', aging: '#8a9099' };
/** Around the dot. */
export const MAP_FIX_EDGE_COLOR: Record<MapFixFreshness, string> = { live: '#ffffff', recent: '#ffffff', aging: '#0e1521' };

/**
 * "live" from the map's own watch; "recording" from the running recording; "cached" from the phone's last known place,
 * or left over from a recording that has ended.
 */
export type MapFixSource = 'live' | 'cached' | 'recording';

/** The user's position, fit to be drawn on a map. */
export type MapFix = { lat: number; lon: number; accuracyM: number; timestampMs: number; source: MapFixSource };

export type MapPositionDecision =
  | { state: 'none' }
  /** `ageMs` of a fix from the future is how far ahead it is. */
  | { state: 'stale'; ageMs: number }
  | { state: 'inaccurate'; accuracyM: number }
  | { state: 'outside' | 'visible'; ageMs: number; fix: MapFix };

type Located = { coords: { latitude: number; longitude: number; accuracy: number | null }; timestamp: number };

/** Null for a location that no map should show, one of unknown accuracy included. */
export function mapFixFromLocation({ coords, timestamp }: Located, source: MapFixSource): MapFix | null {
  const place = { lat: coords.latitude, lon: coords.longitude };
  const accuracyM = finite(coords.accuracy);
  const timestampMs = finite(timestamp);
  if (!isPlace(place) || accuracyM === null || timestampMs === null || accuracyM < 0 || timestampMs <= 0) return null;
  return { ...place, accuracyM, timestampMs, source };
}

/** Whether the position may be shown in this box now, and if not, why. */
export function mapPositionDecision(fix: MapFix | null, box: Box | null, nowMs: number): MapPositionDecision {
  if (!fix || !box || !Number.isFinite(nowMs)) return { state: 'none' };
  const signedAgeMs = nowMs - fix.timestampMs;
  if (signedAgeMs < -MAP_FIX_FUTURE_TOLERANCE_MS) return { state: 'stale', ageMs: -signedAgeMs };
  const ageMs = Math.max(0, signedAgeMs);
  if (ageMs > MAP_FIX_MAX_AGE_MS) return { state: 'stale', ageMs };
  if (fix.accuracyM > MAP_FIX_MAX_ACCURACY_M) return { state: 'inaccurate', accuracyM: fix.accuracyM };
  return { state: isInBox(box, fix.lon, fix.lat) ? 'visible' : 'outside', ageMs, fix };
}

export function mapFixFreshness(ageMs: number): MapFixFreshness {
  if (!(ageMs >= 0) || ageMs >= MAP_FIX_RECENT_MAX_AGE_MS) return 'aging';
  return ageMs < MAP_FIX_LIVE_MAX_AGE_MS ? 'live' : 'recent';
}

/** A cached position never passes for a live one. */
export function mapFixDisplayFreshness(fix: MapFix, ageMs: number): MapFixFreshness {
  const freshness = mapFixFreshness(ageMs);
  return freshness === 'live' && fix.source === 'cached' ? 'recent' : freshness;
}

/** When to look at the age again: just after its freshness changes, and at least twice a minute. */
export function nextMapFixTickMs(ageMs: number): number {
  const boundaryMs = [MAP_FIX_LIVE_MAX_AGE_MS, MAP_FIX_RECENT_MAX_AGE_MS, MAP_FIX_MAX_AGE_MS].find((boundary) => boundary > ageMs);
  if (!(ageMs >= 0) || boundaryMs === undefined) return MAP_FIX_TICK_MAX_MS;
  return Math.min(MAP_FIX_TICK_MAX_MS, Math.max(MAP_FIX_TICK_MIN_MS, boundaryMs - ageMs));
}

/** While a recording runs, the map takes its positions from there. */
export const shouldRunForegroundWatch = (screen: {
  focused: boolean;
  appActive: boolean;
  recording: boolean;
  permissionGranted: boolean;
}): boolean => screen.focused && screen.appActive && !screen.recording && screen.permissionGranted;
