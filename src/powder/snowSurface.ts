import { figureAt, firstHourFrom, hourHolding, type PointForecast, timesOf } from '@/conditions/forecastService';
import { fuwaSaraOf } from '@/conditions/snowDensity';
import { addDays } from '@/core/calendar';
import { clamp, finite, roundHalfUp } from '@/core/numbers';
import { depthOf, type HourSnow, snowfallOf } from './resortForecast';
import type { Exposure } from './resorts';

export const ENGINE_PARAMS = {
  version: 'v3',
  /** How dryness, from 0 to 100, counts in the score. */
  qDry: { base: 0.55, span: 0.9, cap: 1.15 },
  /** New snow of one and of three days, and how much of it scores full. */
  amount: { w24: 0.55, w72: 0.18, fullCm: 26 },
  /** The wind while it snowed. */
  qWind: [
    { underKmh: 15, q: 1 },
    { underKmh: 25, q: 0.9 },
    { underKmh: 40, q: 0.7 },
    { underKmh: Number.POSITIVE_INFINITY, q: 0.45 },
  ],
  qAging: { freshHours: 1, decayFrom: 24, at24: 0.55, per24: 0.2, rainMult: 0.4, warmMult: 0.6, springMult: 0.7 },
  depthGate: { cm: 30, mult: 0.7 },
  /** The order in which the rules are tried. */
  qualityOrder: ['thin', 'crust', 'slush', 'corn', 'wind', 'powder', 'settled', 'packed'],
  exposureLevels: ['high', 'mid', 'low'],
} as const;

export type PowderMetrics = {
  snowDepthCm: number;
  /** Of the past 24 hours, as the forecast model counts snow. (The current conditions' `newSnow24Cm` is that of the coming ones.) */
  newSnow24: number;
  tempC: number;
  /** The strongest gust from now on for a day. */
  gustKmh: number;
  /** Of the past 24 hours, as deep as snow of its temperature lies. */
  newSnowTrue24: number;
  /** Dryness of the snow of three days, 0 to 100. */
  fuwaSara: number;
  /** Temperature and wind while it snowed. */
  tSnowC: number;
  windSnowKmh: number;
  hoursSince: number;
  rainHit: boolean;
  warmHit: boolean;
  overnightCm: number;
  overnightTrueCm: number;
  /** -1: unknown. */
  windDirDeg: number;
  freezingM: number;
};

/** New snow and powder score of a day to come; today counts from now on. */
export type DayOutlook = { date: string; newSnowCm: number; score: number };

export type PowderClassification =
  | { status: 'offseason' | 'error' }
  | {
      status: 'ok';
      qualityKey: (typeof ENGINE_PARAMS.qualityOrder)[number];
      confidence: 'high' | 'medium';
      powderLevel: 'high' | 'medium' | 'low';
      windBand: Exposure;
      powderScore: number;
      powderTag: 'heavy' | 'windpack' | 'dry' | 'normal';
      carveScore: number;
      carveTag: 'icy' | 'slush' | 'soft' | 'hero' | 'good';
      forecast: DayOutlook[];
      metrics: PowderMetrics;
    };

/** How many hours of the forecast lie before today. */
const PAST_HOURS = 168;

const SEASON_MONTHS = [11, 12, 1, 2, 3, 4];
const isSpring = (month: number): boolean => month === 3 || month === 4;

/** Whether the ranking runs on a date or at a time that begins with one. */
export const inSeason = (date: string): boolean => SEASON_MONTHS.includes(monthOf(date));
const monthOf = (date: string): number => Number(date.slice(5, 7));

const tenth = (value: number): number => roundHalfUp(value, 1);
const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0);

/**
 * Judges the snow at one point from its forecast of seven past and three coming days. Now is the forecast's own present. `force`
 * judges it out of season, too.
 */
export function classify(
  hourly: PointForecast['hourly'],
  current: PointForecast['current'],
  exposure: Exposure,
  force = false,
): PowderClassification {
  const times = timesOf(hourly);
  if (times.length === 0) return { status: 'error' };
  const now = typeof current?.time === 'string' ? current.time : times[Math.min(times.length - 1, PAST_HOURS)]!;
  if (!force && !inSeason(now)) return { status: 'offseason' };

  const hour = hourHolding(times, now);
  const at = (name: string) => figureAt(hourly, name, hour);
  /** The known figures of these hours, or the one given where there is none. */
  const between = (name: string, from: number, to: number, none: number) => {
    const figures = times.slice(Math.max(0, from), to + 1).flatMap((_, i) => figureAt(hourly, name, Math.max(0, from) + i) ?? []);
    return figures.length > 0 ? figures : [none];
  };
  const past = (hours: number, name: string, none = 0) => between(name, hour - hours + 1, hour, none);

  const tempC = finite(current?.temperature_2m) ?? at('temperature_2m') ?? 0;
  const depthCm = roundHalfUp(100 * (finite(current?.snow_depth) ?? at('snow_depth') ?? 0));
  const ground = {
    month: monthOf(now),
    depthCm,
    tempC,
    coldest24C: Math.min(...past(24, 'temperature_2m', tempC)),
    warmest72C: Math.max(...past(72, 'temperature_2m', tempC)),
    gustPastKmh: Math.max(...past(24, 'wind_gusts_10m')),
    newSnow24: tenth(sum(past(24, 'snowfall'))),
    newSnow72: tenth(sum(past(72, 'snowfall'))),
    rainHit: sum(past(48, 'rain')) > 0.5,
  };
  const snow = snowfallOf(hourly, tempC);
  const storm = stormOf(hourly, snow, hour, tempC);
  const evening = overnightStart(times, now, hour);
  const gustKmh = Math.max(...between('wind_gusts_10m', hour, hour + 24, 0));
  const metrics: PowderMetrics = {
    snowDepthCm: depthCm,
    newSnow24: ground.newSnow24,
    tempC: roundHalfUp(tempC),
    gustKmh: roundHalfUp(gustKmh),
    newSnowTrue24: tenth(depthOf(snow.slice(Math.max(0, hour - 23), hour + 1))),
    fuwaSara: storm.dryness,
    tSnowC: roundHalfUp(storm.tempC),
    windSnowKmh: roundHalfUp(storm.windKmh),
    hoursSince: storm.hoursSince,
    rainHit: ground.rainHit,
    warmHit: ground.warmest72C > 1,
    overnightCm: tenth(sum(between('snowfall', evening, hour, 0))),
    overnightTrueCm: tenth(depthOf(snow.slice(evening, hour + 1))),
    windDirDeg: roundHalfUp(at('wind_direction_10m') ?? -1),
    freezingM: roundHalfUp(at('freezing_level_height') ?? -1),
  };
  const qualityKey = qualityOf(ground);
  return {
    status: 'ok',
    qualityKey,
    confidence: qualityKey === 'thin' ? 'medium' : 'high',
    powderLevel: powderLevelOf(ground),
    windBand: windBandOf(gustKmh, exposure),
    ...powderScoreOf(ground, metrics, storm),
    ...carveScoreOf(ground, metrics),
    forecast: outlookOf(hourly, snow, hour, depthFactor(depthCm)),
    metrics,
  };
}

type Ground = {
  month: number;
  depthCm: number;
  tempC: number;
  coldest24C: number;
  warmest72C: number;
  gustPastKmh: number;
  newSnow24: number;
  newSnow72: number;
  rainHit: boolean;
};

function qualityOf(g: Ground): (typeof ENGINE_PARAMS.qualityOrder)[number] {
  if (g.depthCm < 5) return 'thin';
  if (g.rainHit && g.tempC < 0.5) return 'crust';
  if (g.warmest72C > 1 && g.tempC <= 0.5) return 'crust';
  if (g.tempC > 2) return 'slush';
  if (isSpring(g.month) && g.warmest72C > 0) return 'corn';
  if (g.gustPastKmh > 35 && g.newSnow72 > 2) return 'wind';
  if (g.newSnow24 >= 10 && g.coldest24C <= -4 && g.gustPastKmh < 30) return 'powder';
  return g.newSnow72 < 3 ? 'settled' : 'packed';
}

function powderLevelOf({ newSnow24, coldest24C }: Ground): 'high' | 'medium' | 'low' {
  if (newSnow24 >= 20 && coldest24C <= -6) return 'high';
  return newSnow24 >= 8 && coldest24C <= -3 ? 'medium' : 'low';
}

/** The more exposed a place, the sooner wind counts as strong. */
function windBandOf(gustKmh: number, exposure: Exposure): Exposure {
  const offset = { high: -10, mid: 0, low: 10 }[exposure];
  if (gustKmh > 55 + offset) return 'high';
  return gustKmh > 40 + offset ? 'mid' : 'low';
}

/** The snow of the past three days, and the weather it came with. */
type Storm = { cm: number; dryness: number; snowed: boolean; tempC: number; windKmh: number; hoursSince: number };

const STORM_HOURS = 72;

function stormOf(hourly: PointForecast['hourly'], snow: readonly HourSnow[], hour: number, tempNowC: number): Storm {
  const hours: number[] = [];
  for (let h = Math.max(0, hour - STORM_HOURS + 1); h <= hour; h++) if (snow[h]!.waterMm > 0) hours.push(h);
  if (hours.length === 0) return { cm: 0, dryness: 0, snowed: false, tempC: tempNowC, windKmh: 0, hoursSince: STORM_HOURS };
  const mean = (name: string, missing: number) => sum(hours.map((h) => figureAt(hourly, name, h) ?? missing)) / hours.length;
  const fallen = hours.map((h) => snow[h]!);
  return {
    cm: depthOf(fallen),
    dryness: drynessOf(fallen),
    snowed: true,
    tempC: mean('temperature_2m', tempNowC),
    windKmh: mean('wind_speed_10m', 0),
    hoursSince: hour - hours.at(-1)!,
  };
}

function drynessOf(snow: readonly HourSnow[]): number {
  const waterMm = snow.reduce((total, hour) => total + hour.waterMm, 0);
  return waterMm > 0 ? fuwaSaraOf(depthOf(snow) / waterMm) : 0;
}

/** How much a dryness from 0 to 100 adds to the powder score. */
export const qDry = (dryness: number): number =>
  Math.min(ENGINE_PARAMS.qDry.cap, ENGINE_PARAMS.qDry.base + (ENGINE_PARAMS.qDry.span * dryness) / 100);

const depthFactor = (depthCm: number): number => (depthCm < ENGINE_PARAMS.depthGate.cm ? ENGINE_PARAMS.depthGate.mult : 1);

/** Exactly 40 km/h is still moderate. */
const windFactor = (kmh: number): number =>
  ENGINE_PARAMS.qWind.find(({ underKmh }) => kmh < underKmh || (underKmh === 40 && kmh === 40))!.q;

function ageFactor({ month, warmest72C }: Ground, { hoursSince, rainHit, warmHit }: PowderMetrics): number {
  const { freshHours, decayFrom, at24, per24, rainMult, warmMult, springMult } = ENGINE_PARAMS.qAging;
  const days = Math.min(2, hoursSince / decayFrom);
  const settled = hoursSince <= freshHours ? 1 : days < 1 ? 1 - days * (1 - at24) : at24 - (days - 1) * per24;
  const spring = isSpring(month) && warmest72C > 0 ? springMult : 1;
  return settled * (rainHit ? rainMult : 1) * (warmHit ? warmMult : 1) * spring;
}

const toScore = (value: number): number => roundHalfUp(clamp(value, 0, 100));
/** New snow alone scores up to 60, which stands for the whole scale. */
const AMOUNT_SCORE = 60;

function powderScoreOf(ground: Ground, metrics: PowderMetrics, storm: Storm) {
  const { w24, w72, fullCm } = ENGINE_PARAMS.amount;
  const amount = AMOUNT_SCORE * clamp((w24 * metrics.newSnowTrue24 + w72 * tenth(storm.cm)) / fullCm, 0, 1);
  const wind = windFactor(storm.windKmh);
  const dryness = metrics.fuwaSara;
  const powderScore = toScore((amount * qDry(dryness) * wind * ageFactor(ground, metrics) * depthFactor(ground.depthCm)) / 0.6);
  const tag = () => {
    if (storm.snowed && dryness < 30) return 'heavy';
    if (wind <= 0.7) return 'windpack';
    return powderScore >= 75 && dryness >= 50 ? 'dry' : 'normal';
  };
  return { powderScore, powderTag: tag() } as const;
}

/** How well firm snow holds an edge. */
function carveScoreOf({ tempC, coldest24C, depthCm }: Ground, { newSnowTrue24, rainHit, warmHit }: PowderMetrics) {
  const night = coldest24C <= -18 ? 0.85 : coldest24C <= -3 ? 1 : coldest24C <= -1 ? 0.8 : 0.6;
  const day = tempC > 2 ? 0.45 : tempC > 0.5 ? 0.7 : tempC >= -10 ? 1 : tempC >= -15 ? 0.9 : 0.8;
  const loose = newSnowTrue24 <= 2 ? 1 : newSnowTrue24 <= 6 ? 0.88 : newSnowTrue24 <= 12 ? 0.7 : 0.52;
  const refrozen = rainHit || (warmHit && tempC < -1);
  const carveScore = toScore(100 * night * day * loose * (refrozen ? 0.55 : 1) * (depthCm < 20 ? 0.7 : 1));
  const tag = () => {
    if (refrozen && carveScore < 65) return 'icy';
    if (tempC > 1.5) return 'slush';
    if (loose <= 0.7) return 'soft';
    return carveScore >= 78 ? 'hero' : 'good';
  };
  return { carveScore, carveTag: tag() } as const;
}

/** Today from now on, and the next two days. */
function outlookOf(hourly: PointForecast['hourly'], snow: readonly HourSnow[], hour: number, depth: number): DayOutlook[] {
  const times = timesOf(hourly);
  const dates = [...new Set(times.slice(hour).map((time) => time.slice(0, 10)))].slice(0, 3);
  return dates.map((date) => {
    const hours = times.flatMap((time, h) => (h >= hour && time.startsWith(date) ? h : []));
    const fallen = hours.map((h) => snow[h]!);
    const windKmh = Math.max(...hours.map((h) => figureAt(hourly, 'wind_speed_10m', h) ?? 0));
    const cm = depthOf(fallen);
    const wind = windKmh < 25 ? 1 : windKmh <= 40 ? 0.8 : 0.5;
    const score = toScore((AMOUNT_SCORE * clamp(cm / 20, 0, 1) * qDry(drynessOf(fallen)) * wind * depth) / 0.6);
    return { date, newSnowCm: tenth(cm), score };
  });
}

/** The first hour of the past night: 16:00 of the last evening. */
function overnightStart(times: readonly string[], now: string, hour: number): number {
  const date = now.slice(0, 10);
  const evening = Number(now.slice(11, 13)) >= 16 ? date : addDays(date, -1);
  const start = firstHourFrom(times, `${evening}T16:00`);
  return start < 0 || start > hour ? Math.max(0, hour - 16) : start;
}
