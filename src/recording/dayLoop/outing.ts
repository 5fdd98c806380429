import { DAY_LOOP, type DayLoopFix, isOnFoot, MINUTE_MS } from './rules';

/** What the user has done since the start point was set: tells a tour from the drive to one. */
export class Outing {
  /** The newest fix at the start point. */
  atStart: DayLoopFix | null = null;
  /** Where the user began to be on foot or at rest; null in a lift, on a run or in a car. */
  onFootFrom: DayLoopFix | null = null;
  /** The user has been on foot for long, or come back to the start point. */
  isTour = false;

  private last: DayLoopFix | null = null;
  private hasLeft = false;
  /** Has been on foot somewhere else since `atStart`. */
  hasStopped = false;
  /** How long the user was faster than on foot and slower than a car: in lifts, on cross-country skis. */
  private glidedMs = 0;
  /** How long the user was on foot away from the start point, in all. */
  private walkedMs = 0;

  constructor(readonly sinceMs: number) {}

  follow(fix: DayLoopFix, awayM: number): void {
    const { last } = this;
    this.last = fix;
    this.onFootFrom = isOnFoot(fix) ? (this.onFootFrom ?? fix) : null;
    if (last && fix.speedMs !== null && !this.onFootFrom && fix.speedMs < DAY_LOOP.VEHICLE_SPEED_MS) this.glidedMs += fix.ts - last.ts;

    const onFootMs = this.onFootFrom ? fix.ts - this.onFootFrom.ts : 0;
    if (awayM <= DAY_LOOP.ANCHOR_R_M) {
      // The way to the trailhead may lead past it once more.
      this.isTour ||= this.hasLeft && onFootMs >= DAY_LOOP.STOP_MIN * MINUTE_MS;
      this.hasStopped = false;
      this.atStart = fix;
    } else if (awayM > DAY_LOOP.DEPART_R_M) {
      this.hasLeft = true;
      const awayMs = Math.min(onFootMs, fix.ts - (this.atStart?.ts ?? 0));
      if (last && onFootMs > 0) this.walkedMs += fix.ts - last.ts;
      this.isTour ||= awayMs >= DAY_LOOP.TOUR_MIN * MINUTE_MS || this.walkedMs >= DAY_LOOP.TOUR_IN_ALL_MIN * MINUTE_MS;
      this.hasStopped ||= awayMs >= DAY_LOOP.STOP_MIN * MINUTE_MS;
    }
  }

  /** Whatever it was, it was more than a way to the car or to a shop. */
  get isWorthKeeping(): boolean {
    return this.glidedMs + this.walkedMs >= DAY_LOOP.TOUR_MIN * MINUTE_MS;
  }

  /** When the user set off in the car that was told from `toldMs` on: at the start point, if the drive led from there. */
  driveStartMs(toldMs: number): number {
    const leftMs = this.atStart?.ts ?? this.sinceMs;
    return !this.hasStopped && toldMs - leftMs < DAY_LOOP.SLOW_ROAD_MIN * MINUTE_MS ? leftMs : toldMs;
  }
}
