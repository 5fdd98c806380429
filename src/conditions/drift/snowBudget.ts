import { clamp, finite } from '@/core/numbers';
import { kucheraSLR, MODEL_CM_PER_MM } from '../snowDensity';
import { blendWinds, fromDegOf, speedOf, type WindVector, windVector } from '../wind';
import { DIR_DEG, DRIFT_PARAMS, N_CLASS, N_DIR, WIND_DRIFT_VERSION } from './driftParams';
import type { DriftWeatherHour } from './driftWeather';

// The weather's side of the drift model: how much snow has fallen in each elevation band, and how much of it the wind has
// moved, hour by hour.

const UNKNOWN_TEMP_C = -5;

/** Winds by direction and strength, in the order of the planes of a wind response. */
export const WINDS = N_DIR * N_CLASS;

/**
 * Bands by hours, the hours of a band together. The sums have one more entry a band: entry h is the sum of the hours before h,
 * so that any period is one difference.
 */
export type DriftBudget = {
  version: string;
  /** Hours. */
  n: number;
  nBands: number;
  times: string[];
  bandsM: Float32Array;
  hasLevels: boolean;
  /** Sums of new snow and, for each wind, of moved snow: centimetres. */
  cumSnow: Float64Array;
  cumMoved: Float64Array;
  /** The wind at the band and the one from which on snow moves there. -1: unknown. */
  windMs: Float32Array;
  fromDeg: Float32Array;
  utMs: Float32Array;
  movedCm: Float32Array;
  /** The wind over the ridge by hour. -1: unknown. */
  ridgeKmh: Float32Array;
  ridgeFromDeg: Float32Array;
  ridgeM: number;
};

type BudgetOptions = {
  bandsM: ArrayLike<number>;
  /** The ground's height in the forecast model. */
  modelElevM?: number | null;
  ridgeM?: number | null;
};

export function driftBudget(hours: readonly DriftWeatherHour[], options: BudgetOptions): DriftBudget {
  const given = Array.from(options.bandsM).filter(Number.isFinite);
  const bandsM = Float32Array.from(given.length > 0 ? given : [0]);
  const nBands = bandsM.length;
  const n = hours.length;
  const modelElevM = finite(options.modelElevM);
  const ridgeM = finite(options.ridgeM) ?? bandsM[nBands - 1]!;
  const airs = hours.map(airOf);
  const temps = temperaturesOf(hours);
  const hasLevels = airs.some(({ levels }) => levels.length > 0);
  const budget: DriftBudget = {
    version: WIND_DRIFT_VERSION,
    n,
    nBands,
    times: hours.map(({ time }) => String(time)),
    bandsM,
    hasLevels,
    cumSnow: new Float64Array(nBands * (n + 1)),
    cumMoved: new Float64Array(nBands * (n + 1) * WINDS),
    windMs: new Float32Array(nBands * n).fill(-1),
    fromDeg: new Float32Array(nBands * n).fill(-1),
    utMs: new Float32Array(nBands * n),
    movedCm: new Float32Array(nBands * n),
    ridgeKmh: new Float32Array(n).fill(-1),
    ridgeFromDeg: new Float32Array(n).fill(-1),
    ridgeM,
  };
  airs.forEach((air, h) => {
    const wind = air.levels.length > 0 ? freeWindAt(air, ridgeM) : null;
    if (!wind) return;
    budget.ridgeKmh[h] = speedOf(wind) * 3.6;
    budget.ridgeFromDeg[h] = fromDegOf(wind);
  });

  for (let b = 0; b < nBands; b++) {
    const bandM = bandsM[b]!;
    const colderC = modelElevM === null ? 0 : (DRIFT_PARAMS.lapseKPerKm * (bandM - modelElevM)) / 1000;
    const aboveModel = modelElevM !== null && bandM > modelElevM;
    const snow = { looseCm: 0, ageH: 0 };
    for (let h = 0; h < n; h++) {
      const { newCm, thresholdMs } = weatherSnow(snow, hours[h]!, temps[h]! - colderC, aboveModel);
      const wind = windAtBand(airs[h]!, bandM, modelElevM, ridgeM);
      const at = b * n + h;
      const sum = b * (n + 1) + h;
      budget.utMs[at] = thresholdMs;
      budget.cumSnow[sum + 1] = budget.cumSnow[sum]! + newCm;
      budget.cumMoved.copyWithin((sum + 1) * WINDS, sum * WINDS, (sum + 1) * WINDS);
      if (wind) {
        const speedMs = speedOf(wind);
        const fromDeg = fromDegOf(wind);
        const movedCm = snow.looseCm * (1 - Math.exp((-Math.max(0, speedMs - thresholdMs) * speedMs ** 3) / DRIFT_PARAMS.tiRef));
        snow.looseCm -= movedCm;
        budget.windMs[at] = speedMs;
        budget.fromDeg[at] = fromDeg;
        budget.movedCm[at] = movedCm;
        if (movedCm > 0) shareOut(budget.cumMoved, (sum + 1) * WINDS, movedCm, speedMs, fromDeg);
      }
      snow.ageH += 1;
    }
  }
  return budget;
}

/** The snow that the wind can still take, and how long it has lain. */
type LooseSnow = { looseCm: number; ageH: number };

/** Lets an hour's weather fall on the loose snow, and says from which wind on that snow moves. */
function weatherSnow(snow: LooseSnow, hour: DriftWeatherHour, tempC: number, aboveModel: boolean): { newCm: number; thresholdMs: number } {
  const rainMm = Math.max(0, hour.rainMm ?? 0);
  const isSnowHere = rainMm > 0 && aboveModel && tempC < -1;
  const waterMm = Math.max(0, hour.snowfallCm ?? 0) / MODEL_CM_PER_MM + (isSnowHere ? rainMm : 0);
  const newCm = tempC <= DRIFT_PARAMS.rainTempC ? waterMm * kucheraSLR(tempC, hour.rh) : 0;
  if (tempC > 0 || (rainMm >= 0.1 && !isSnowHere)) {
    snow.looseCm = 0;
    snow.ageH = 0;
    return { newCm, thresholdMs: DRIFT_PARAMS.uWetMs };
  }
  if (newCm > 0) {
    snow.ageH *= snow.looseCm / (snow.looseCm + newCm);
    snow.looseCm += newCm;
  }
  return { newCm, thresholdMs: dryThresholdMs(tempC, snow.ageH) };
}

/** Snow binds with age, and sooner when it is warm. */
function dryThresholdMs(tempC: number, ageH: number): number {
  const { uFreshMs, liPomeroy, ageFullColdH, ageFullWarmH } = DRIFT_PARAMS;
  const [a, b, c] = liPomeroy;
  const agedMs = a + b * tempC + c * tempC * tempC;
  const freshMs = tempC <= -2 ? uFreshMs : uFreshMs + ((agedMs - uFreshMs) * (tempC + 2)) / 2;
  const fullAgeH = ageFullWarmH + (ageFullColdH - ageFullWarmH) * Math.min(1, -tempC / 5);
  return freshMs + (agedMs - freshMs) * Math.min(1, ageH / fullAgeH);
}

/** Books moved snow to the two nearest of the sixteen directions, and to normal and strong wind. */
function shareOut(moved: Float64Array, sum: number, cm: number, speedMs: number, fromDeg: number): void {
  const { strongLoMs, strongHiMs } = DRIFT_PARAMS;
  const x = (fromDeg / DIR_DEG) % N_DIR;
  const first = Math.floor(x);
  const strong = clamp((speedMs - strongLoMs) / (strongHiMs - strongLoMs), 0, 1);
  for (const [direction, part] of [
    [first, 1 - x + first],
    [(first + 1) % N_DIR, x - first],
  ] as const) {
    moved[sum + direction * N_CLASS]! += cm * part * (1 - strong);
    moved[sum + direction * N_CLASS + 1]! += cm * part * strong;
  }
}

/** Hours without a temperature take that of the hour before. */
function temperaturesOf(hours: readonly DriftWeatherHour[]): number[] {
  let last = hours.find(({ tempC }) => finite(tempC) !== null)?.tempC ?? UNKNOWN_TEMP_C;
  return hours.map(({ tempC }) => {
    last = finite(tempC) ?? last;
    return last;
  });
}

/** An hour's winds in metres a second: at the pressure levels from the lowest on, and 10 m above the model's ground. */
type Air = { levels: { heightM: number; wind: WindVector }[]; surface: WindVector | null };

function airOf({ levels, wind10Kmh, wind10FromDeg }: DriftWeatherHour): Air {
  const vector = (kmh: number, fromDeg: number) => windVector(Math.max(0, kmh) / 3.6, fromDeg);
  const usable = (levels ?? []).filter(({ heightM, kmh, fromDeg }) => [heightM, kmh, fromDeg].every(Number.isFinite));
  return {
    levels: usable.map(({ heightM, kmh, fromDeg }) => ({ heightM, wind: vector(kmh, fromDeg) })).sort((a, b) => a.heightM - b.heightM),
    surface: finite(wind10Kmh) === null || finite(wind10FromDeg) === null ? null : vector(wind10Kmh!, wind10FromDeg!),
  };
}

export function windAtElevation(hour: DriftWeatherHour, elevationM: number): { ms: number; fromDeg: number } | null {
  const wind = freeWindAt(airOf(hour), elevationM);
  return wind && { ms: speedOf(wind), fromDeg: fromDegOf(wind) };
}

/** The wind in the free air at a height. Below the lowest level it turns into the surface wind. */
function freeWindAt({ levels, surface }: Air, heightM: number): WindVector | null {
  const above = levels.findIndex((level) => level.heightM >= heightM);
  if (above < 0) return levels.at(-1)?.wind ?? surface;
  const upper = levels[above]!;
  const lower = levels[above - 1];
  if (lower) return blendWinds(lower.wind, upper.wind, (heightM - lower.heightM) / (upper.heightM - lower.heightM));
  if (!surface) return upper.wind;
  return blendWinds(surface, upper.wind, clamp(1 - (upper.heightM - heightM) / DRIFT_PARAMS.surfaceBlendM, 0, 1));
}

/** The wind over the ground of a band: the surface wind at the model's height, the free air's from a little below the ridge up. */
function windAtBand(air: Air, bandM: number, modelElevM: number | null, ridgeM: number): WindVector | null {
  const free = freeWindAt(air, bandM);
  if (!free || !air.surface) return free;
  const topM = ridgeM - DRIFT_PARAMS.freeAirBelowSummitM;
  const bottomM = modelElevM === null ? topM - 1000 : Math.min(modelElevM, topM - 1);
  return blendWinds(air.surface, free, clamp((bandM - bottomM) / (topM - bottomM), 0, 1));
}

/** The last hour of a period in a budget; -1 is before the first. */
export const clampDriftIdx = ({ n }: Pick<DriftBudget, 'n'>, idx: number): number =>
  Number.isFinite(idx) ? clamp(Math.floor(idx), -1, n - 1) : n - 1;

/** The first hour of a window that ends with the given one. */
export const windowStartIdx = (endIdx: number, hours = 72): number =>
  Number.isFinite(endIdx) ? Math.max(0, Math.floor(endIdx) - hours + 1) : 0;
