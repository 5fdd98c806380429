import { haversine } from '@/core/geo';
import { smoothSeries } from './elevation';
import { splitTrackSegments } from './trackSegments';
import type { TrackFix } from './trackTypes';

/** How far back a movement is looked at. */
export const SEG_WINDOW_S = 90;
/** Slower than this over the ground is a pause, unless it goes up steadily. */
export const STILL_MS = 0.35;
/** Switchbacks on a steep slope gain little ground. The altitude of a phone at rest wanders, but hardly ever this fast … */
const STEEP_CLIMB_MS = 0.08;
/** … nor does it rise this fast through a whole rest: that is a party that climbs slowly. */
const SLOW_CLIMB_MS = 0.03;
const SLOW_CLIMB_MIN_S = 60;
/** Falling faster than this is a run. */
export const DESCEND_MS = -0.3;
/** Rising faster than this is a climb. */
export const CLIMB_MS = 0.04;
/** On the level, faster than this is a run. */
const GLIDE_MS = 3;
/** How long a new movement must hold before it counts. */
export const CONFIRM_MS = 20_000;

export type Movement = 'run' | 'lift' | 'pause';

/** A stretch of one movement, between two indexes into the whole list of fixes. */
export type TrackPiece = { type: Movement; from: number; to: number };

/** What somebody does who covered this distance and height in this time, and did `before` until now. */
export function movementOver(distanceM: number, riseM: number, seconds: number, before: Movement): Movement {
  if (seconds <= 0) return 'pause';
  const vertMs = riseM / seconds;
  if (distanceM / seconds < STILL_MS) return vertMs > (before === 'lift' ? CLIMB_MS : STEEP_CLIMB_MS) ? 'lift' : 'pause';
  if (vertMs < DESCEND_MS) return 'run';
  if (vertMs > CLIMB_MS) return 'lift';
  return distanceM / seconds > GLIDE_MS ? 'run' : 'pause';
}

/** Divides a track into runs, climbs and pauses. Segments of fewer than three fixes give no pieces. */
export function segmentTrack(fixes: readonly TrackFix[]): TrackPiece[] {
  const pieces: TrackPiece[] = [];
  let offset = 0;
  for (const segment of splitTrackSegments(fixes)) {
    if (segment.length >= 3) {
      for (const { type, from, to } of piecesOf(segment)) pieces.push({ type, from: from + offset, to: to + offset });
    }
    offset += segment.length;
  }
  return pieces;
}

function piecesOf(segment: readonly TrackFix[]): TrackPiece[] {
  const pieces: TrackPiece[] = [];
  const ele = smoothSeries(segment);
  const last = segment.length - 1;
  let current: TrackPiece = { type: 'pause', from: 0, to: last };
  /** A movement that waits to be confirmed; it may be the one that goes on. */
  let next = current;
  /** Where the look back begins. */
  let start = 0;
  for (let i = 1; i <= last; i++) {
    const fix = segment[i]!;
    while (start < i - 1 && fix.t - segment[start]!.t > SEG_WINDOW_S * 1000) start++;
    const first = segment[start]!;
    const type = movementOver(haversine(first, fix), ele[i]! - ele[start]!, (fix.t - first.t) / 1000, current.type);
    if (type === current.type) {
      next = current;
    } else if (type !== next.type) {
      next = { type, from: i, to: last };
    } else if (fix.t - segment[next.from]!.t >= CONFIRM_MS) {
      pieces.push({ ...current, to: next.from });
      current = next;
    }
  }
  pieces.push(current);
  const climbsSlowly = ({ type, from, to }: TrackPiece) => {
    const seconds = (segment[to]!.t - segment[from]!.t) / 1000;
    return type === 'pause' && seconds > SLOW_CLIMB_MIN_S && ele[to]! - ele[from]! > SLOW_CLIMB_MS * seconds;
  };
  return pieces.map((piece) => (climbsSlowly(piece) ? { ...piece, type: 'lift' } : piece));
}
