import { roundHalfUp } from '@/core/numbers';
import { climbUnits, PACE_MAX_RATE, type PaceSample } from '@/recording/track/paceSamples';

/** The textbook pace by Munter: units an hour, and rest on top of the moving time. */
export const PLAN_PACE = { method: 'Munter', rateUp: 4, rateDown: 10, restFrac: 0.15 } as const;

/** What makes a recorded tour count towards the user's own pace. */
export const PACE_MIN_TOURS = 3;
export const PACE_MIN_ASCENT_M = 200;
export const PACE_MIN_CLIMB_S = 1800;
export const PACE_MIN_RATE = 0.5;

export type TimeEstimate = { ascentH: number; descentH: number; totalH: number };

export type PersonalPace = {
  /** Median of the qualifying tours, units an hour. */
  rateUp: number;
  n: number;
  slowest: number;
  /** The first and the last end of a qualifying tour. */
  fromMs: number;
  toMs: number;
};

export type PaceRead = {
  /** Null while too few tours qualify. */
  pace: PersonalPace | null;
  qualified: number;
  tooSmall: number;
  implausible: number;
  needed: number;
};

export function munterTime(lengthM: number, verticalM: number | null, rateUp: number = PLAN_PACE.rateUp): TimeEstimate | null {
  if (verticalM === null || !(verticalM > 0) || !Number.isFinite(rateUp) || rateUp <= 0) return null;
  const units = climbUnits(lengthM, verticalM);
  const ascentH = units / rateUp;
  const descentH = units / PLAN_PACE.rateDown;
  return {
    ascentH: roundHalfUp(ascentH, 1),
    descentH: roundHalfUp(descentH, 1),
    totalH: roundHalfUp((ascentH + descentH) * (1 + PLAN_PACE.restFrac), 1),
  };
}

export function readPace(samples: readonly PaceSample[]): PaceRead {
  const big = samples.filter(({ ascentM, climbS }) => ascentM >= PACE_MIN_ASCENT_M && climbS >= PACE_MIN_CLIMB_S);
  const tours = big
    .map(({ climbDistM, ascentM, climbS, endedAt }) => ({ rate: climbUnits(climbDistM, ascentM) / (climbS / 3600), endedAt }))
    .filter(({ rate }) => rate >= PACE_MIN_RATE && rate <= PACE_MAX_RATE);
  return {
    pace: tours.length < PACE_MIN_TOURS ? null : personalPace(tours),
    qualified: tours.length,
    tooSmall: samples.length - big.length,
    implausible: big.length - tours.length,
    needed: PACE_MIN_TOURS,
  };
}

function personalPace(tours: readonly { rate: number; endedAt: number }[]): PersonalPace {
  const rates = tours.map(({ rate }) => rate).sort((a, b) => a - b);
  const ends = tours.map(({ endedAt }) => endedAt);
  return {
    // Of an even number the slower of the two in the middle.
    rateUp: roundHalfUp(rates[Math.floor((rates.length - 1) / 2)]!, 2),
    n: rates.length,
    slowest: roundHalfUp(rates[0]!, 2),
    fromMs: Math.min(...ends),
    toMs: Math.max(...ends),
  };
}
