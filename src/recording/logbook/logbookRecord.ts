import { isPlace } from '@/core/geo';
import { isRecord } from '@/core/json';
import { finite } from '@/core/numbers';
import { startsTrackSegment } from '@/recording/track/trackSegments';
import { computeStats } from '@/recording/track/trackStats';
import {
  ACTIVITIES,
  END_REASONS,
  TIMELINE_KINDS,
  type TimelineEvent,
  type Track,
  type TrackFix,
  type TrackStats,
} from '@/recording/track/trackTypes';

type Fields = Record<string, unknown>;

/** The lenient reader, for showing: drops what cannot be used, and the whole record when too little is left. */
export function readStoredTrack(id: string, stored: unknown): Track | null {
  if (!isRecord(stored) || !Array.isArray(stored.fixes) || !isRecord(stored.stats)) return null;
  const fixes = stored.fixes.flatMap((fix) => readFix(fix) ?? []);
  const broken = fixes.some((fix, i) => i > 0 && startsTrackSegment(fixes[i - 1]!, fix));
  const activity = oneOf(ACTIVITIES, stored.activity);
  const endReason = oneOf(END_REASONS, stored.endReason);
  const timeline = Array.isArray(stored.timeline) ? stored.timeline.flatMap((event) => readEvent(event) ?? []) : [];
  return {
    id,
    areaId: text(stored.areaId) ?? null,
    areaName: text(stored.areaName) ?? null,
    startedAt: finite(stored.startedAt) ?? 0,
    endedAt: finite(stored.endedAt) ?? 0,
    ...(activity && { activity }),
    fixes,
    // Early versions measured across the breaks of a track.
    stats: broken ? computeStats(fixes) : readStats(stored.stats),
    ...(endReason && { endReason }),
    ...(timeline.length > 0 && { timeline }),
  };
}

/** The strict reader, for rewriting: whether the lenient one would keep the record and every fix of it. */
export const isWholeStoredTrack = (stored: unknown): boolean =>
  isRecord(stored) && Array.isArray(stored.fixes) && isRecord(stored.stats) && stored.fixes.every((fix) => readFix(fix) !== null);

function readFix(stored: unknown): TrackFix | null {
  if (!isRecord(stored)) return null;
  const t = finite(stored.t);
  if (!isPlace(stored) || t === null) return null;
  const fix: TrackFix = { lat: stored.lat, lon: stored.lon, t };
  const ele = finite(stored.ele);
  const accuracy = finite(stored.accuracy);
  const speed = finite(stored.speed);
  if (ele !== null) fix.ele = ele;
  if (accuracy !== null) fix.accuracy = accuracy;
  if (speed !== null || stored.speed === null) fix.speed = speed;
  if (stored.segmentStart === true) fix.segmentStart = true;
  return fix;
}

function readStats(stored: Fields): TrackStats {
  const ascentM = finite(stored.ascentM);
  return {
    distanceM: finite(stored.distanceM) ?? 0,
    vertM: finite(stored.vertM) ?? 0,
    ...(ascentM !== null && { ascentM }),
    avgSpeedKmh: finite(stored.avgSpeedKmh) ?? 0,
    durationS: finite(stored.durationS) ?? 0,
    runCount: finite(stored.runCount) ?? 0,
    topEle: finite(stored.topEle),
    bottomEle: finite(stored.bottomEle),
  };
}

function readEvent(stored: unknown): TimelineEvent | null {
  if (!isRecord(stored)) return null;
  const kind = oneOf(TIMELINE_KINDS, stored.kind);
  const ts = finite(stored.ts);
  if (!kind || ts === null) return null;
  const detail = text(stored.detail);
  const lat = finite(stored.lat);
  const lon = finite(stored.lon);
  const trimAt = finite(stored.trimAt);
  return {
    ts,
    kind,
    ...(detail !== undefined && { detail }),
    ...(stored.undone === true && { undone: true }),
    ...(lat !== null && lon !== null && { lat, lon }),
    ...(trimAt !== null && { trimAt }),
  };
}

const text = (value: unknown): string | undefined => (typeof value === 'string' ? value : undefined);

const oneOf = <Value extends string>(values: readonly Value[], value: unknown): Value | undefined =>
  values.find((known) => known === value);
