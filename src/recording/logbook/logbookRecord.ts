import { isPlace } from '@/core/geo';
import { isRecord, oneOf } from '@/core/json';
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

/** With every field named, if only as undefined: one that is forgotten here would be lost with the next reading. */
type Whole<Stored> = { [Field in keyof Required<Stored>]: Stored[Field] };

/** The lenient reader, for showing: drops what cannot be used, and the whole record when too little is left. */
export function readStoredTrack(id: string, stored: unknown): Whole<Track> | null {
  if (!isRecord(stored) || !Array.isArray(stored.fixes) || !isRecord(stored.stats)) return null;
  const fixes = stored.fixes.flatMap((fix) => readFix(fix) ?? []);
  const broken = fixes.some((fix, i) => i > 0 && startsTrackSegment(fixes[i - 1]!, fix));
  const timeline = Array.isArray(stored.timeline) ? stored.timeline.flatMap((event) => readEvent(event) ?? []) : [];
  return {
    id,
    areaId: text(stored.areaId) ?? null,
    areaName: text(stored.areaName) ?? null,
    startedAt: finite(stored.startedAt) ?? 0,
    endedAt: finite(stored.endedAt) ?? 0,
    activity: oneOf(ACTIVITIES, stored.activity) ?? undefined,
    fixes,
    // Early versions measured across the breaks of a track.
    stats: broken ? computeStats(fixes) : readStats(stored.stats),
    endReason: oneOf(END_REASONS, stored.endReason) ?? undefined,
    timeline: timeline.length > 0 ? timeline : undefined,
  };
}

/** The strict reader, for rewriting: whether the lenient one would keep the record and every fix of it. */
export const isWholeStoredTrack = (stored: unknown): boolean =>
  isRecord(stored) && Array.isArray(stored.fixes) && isRecord(stored.stats) && stored.fixes.every((fix) => readFix(fix) !== null);

function readFix(stored: unknown): Whole<TrackFix> | null {
  if (!isRecord(stored)) return null;
  const t = finite(stored.t);
  if (!isPlace(stored) || t === null) return null;
  return {
    lat: stored.lat,
    lon: stored.lon,
    t,
    ele: number(stored.ele),
    accuracy: number(stored.accuracy),
    speed: stored.speed === null ? null : number(stored.speed),
    segmentStart: stored.segmentStart === true || undefined,
  };
}

const readStats = (stored: Fields): Whole<TrackStats> => ({
  distanceM: finite(stored.distanceM) ?? 0,
  vertM: finite(stored.vertM) ?? 0,
  ascentM: number(stored.ascentM),
  avgSpeedKmh: finite(stored.avgSpeedKmh) ?? 0,
  durationS: finite(stored.durationS) ?? 0,
  runCount: finite(stored.runCount) ?? 0,
  topEle: finite(stored.topEle),
  bottomEle: finite(stored.bottomEle),
});

function readEvent(stored: unknown): Whole<TimelineEvent> | null {
  if (!isRecord(stored)) return null;
  const kind = oneOf(TIMELINE_KINDS, stored.kind);
  const ts = finite(stored.ts);
  if (!kind || ts === null) return null;
  const [lat, lon] = [number(stored.lat), number(stored.lon)];
  const hasPlace = lat !== undefined && lon !== undefined;
  return {
    ts,
    kind,
    detail: text(stored.detail),
    undone: stored.undone === true || undefined,
    lat: hasPlace ? lat : undefined,
    lon: hasPlace ? lon : undefined,
    trimAt: number(stored.trimAt),
  };
}

const number = (value: unknown): number | undefined => finite(value) ?? undefined;

const text = (value: unknown): string | undefined => (typeof value === 'string' ? value : undefined);
