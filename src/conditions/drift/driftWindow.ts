import { clamp, finite, roundHalfUp } from '@/core/numbers';
import { type CloudFrame, cloudFrameAt } from '../cloudFrame';
import type { CloudForecast } from '../clouds';
import { type DriftSummary, driftSummary } from './driftSummary';
import type { DriftWeather, DriftWeatherHour } from './driftWeather';
import { type DriftBudget, windowStartIdx } from './snowBudget';

/** The hours that the drift slider moves over. */
export type DriftWindow = { hours: DriftWeatherHour[]; nowIdx: number };

/** With the present hour. */
export const DRIFT_PAST_H = 72;
export const DRIFT_FUTURE_H = 48;

export function driftWindow(weather: DriftWeather | null): DriftWindow | null {
  if (!weather || weather.hours.length === 0) return null;
  const now = clamp(weather.nowIdx, 0, weather.hours.length - 1);
  const start = windowStartIdx(now, DRIFT_PAST_H);
  return { hours: weather.hours.slice(start, now + DRIFT_FUTURE_H + 1), nowIdx: now - start };
}

/** What the wind ring shows at an hour of the window: the cloud forecast where it has that hour, else the drift weather's wind. */
export function driftWindFrame(
  window: DriftWindow | null,
  budget: DriftBudget | null,
  idx: number,
  forecast: CloudForecast | null,
): CloudFrame | null {
  if (!window || window.hours.length === 0) return null;
  const h = clamp(roundHalfUp(idx), 0, window.hours.length - 1);
  const hour = window.hours[h]!;
  const forecastHour = forecast?.hours.findIndex(({ time }) => time === hour.time) ?? -1;
  if (forecast && forecastHour >= 0) return cloudFrameAt(forecast, forecastHour);
  const known = (value: number | undefined) => (value !== undefined && value >= 0 ? value : null);
  const ridgeWindKmh = known(budget?.ridgeKmh[h]);
  return {
    lowPct: null,
    midPct: null,
    highPct: null,
    lowBaseM: null,
    sectors: [],
    shroud: null,
    windFromDeg: finite(hour.wind10FromDeg),
    windKmh: finite(hour.wind10Kmh),
    msmValid: true,
    ridgeWindKmh,
    ridgeWindFromDeg: ridgeWindKmh === null ? null : known(budget?.ridgeFromDeg[h]),
    ridgeLevelHpa: null,
    ridgeHeightM: ridgeWindKmh === null ? null : (budget?.ridgeM ?? null),
  };
}

/** Where the powder layer takes its picture from when it opens. */
export const driftDefaultSrc = (summary: DriftSummary | null): 'wind' | 'sun' => (summary && !summary.noTransport ? 'wind' : 'sun');

export const driftWindowHasTransport = (budget: DriftBudget | null): boolean =>
  budget !== null && budget.n > 0 && !driftSummary(budget, budget.n - 1).noTransport;

let lastBakeMs = 0;

/** The 3D view says how long it took to make a drift mask. */
export function noteDriftBakeMs(ms: number): void {
  if (Number.isFinite(ms) && ms >= 0) lastBakeMs = ms;
}

/** How long the drift slider waits between two hours that it hands on, so that the 3D view can follow. */
export const driftPushGapMs = (): number => clamp(2 * lastBakeMs, 120, 1500);
