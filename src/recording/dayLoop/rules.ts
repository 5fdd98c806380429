import type { Place } from '@/core/geo';

/** When the day loop decides something. */
export const DAY_LOOP = {
  /** A stay inside this radius around the start point counts as being back … */
  ANCHOR_R_M: 150,
  /** … and pauses the recording after this long. */
  HOME_DWELL_MIN: 10,
  /** Walking beyond this radius for this long resumes it. */
  LEAVE_ON_FOOT_R_M: 200,
  LEAVE_ON_FOOT_MIN: 2,
  /** Slower than this is on foot. */
  LEAVE_ON_FOOT_SPEED_MS: 2.2,
  /** So does a climb by this much, on foot or in a lift. */
  CLIMB_M: 50,
  /** Only who has been farther away than this can come back. */
  DEPART_R_M: 300,
  /** From this speed on it may be a vehicle. */
  VEHICLE_SPEED_MS: 8.3,
  /** A drive must last this long, lead this far from the start point … */
  VEHICLE_MIN: 3,
  VEHICLE_AWAY_M: 2000,
  /** … and never come back towards it by more than this from one fix to the next. */
  VEHICLE_MONOTONIC_TOL_M: 15,
  /** A longer gap between its fixes begins a new drive. */
  VEHICLE_GAP_S: 60,
  /** No road is steeper for long, and few runs are less steep. */
  ROAD_GRADIENT: 0.12,
  /** Who has not yet been on foot this long, or come back to the start point, drives to the trailhead. */
  TOUR_MIN: 15,
  /** Nor in all for this long: among trees the speed of a phone leaps now and then. */
  TOUR_IN_ALL_MIN: 30,
  /** A shorter stop is a red light. */
  STOP_MIN: 2,
  /** Narrow, steep or busy roads may keep a car from being told for so long. */
  SLOW_ROAD_MIN: 30,
  /** How long an automatic end can be taken back. */
  UNDO_MIN: 10,
  /** The fixes of the first minutes give the start point. */
  ANCHOR_WINDOW_MIN: 2,
  /** Less accurate fixes decide nothing. */
  MAX_FIX_ACC_M: 30,
} as const;

export const MINUTE_MS = 60_000;

export type DayLoopFix = Place & {
  /** Metres above sea level. */
  ele?: number | null;
  speedMs: number | null;
  /** Radius in metres. */
  accM: number | null;
  /** Epoch ms. */
  ts: number;
};

export const isAccurate = ({ accM }: DayLoopFix) => accM !== null && accM <= DAY_LOOP.MAX_FIX_ACC_M;
export const isOnFoot = ({ speedMs }: DayLoopFix) => speedMs !== null && speedMs < DAY_LOOP.LEAVE_ON_FOOT_SPEED_MS;
