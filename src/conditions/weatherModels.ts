import { roundHalfUp } from '@/core/numbers';
import { oldestWeatherFetchedAt } from './fetchStamps';
import { fetchPointForecast, figureAt, timesOf } from './forecastService';

/** The order of every list of models. */
export const WX_MODELS = [
  { id: 'jma_seamless', label: 'JMA' },
  { id: 'ecmwf_ifs025', label: 'ECMWF' },
  { id: 'gfs_seamless', label: 'GFS' },
  { id: 'icon_seamless', label: 'ICON' },
] as const;

/** The largest spread between models that still counts as agreement. */
export const AGREE_THRESH = { newSnowCm: 8, tMaxC: 4, windMaxKmh: 15 } as const;

export type ModelLabel = (typeof WX_MODELS)[number]['label'];
type Figure = keyof typeof AGREE_THRESH;

export type ModelDay = { model: ModelLabel; date: string; fetchedAt: string } & Record<Figure, number | null>;
export type ModelDays = Record<ModelLabel, ModelDay[]>;

export type ModelValue = { model: ModelLabel; value: number | null };

export type ModelAgreement = {
  agreement: 'nodata' | 'single' | 'concur' | 'diverge';
  /** How many models have a value. */
  n: number;
  mean: number | null;
  min: number | null;
  max: number | null;
  /** Null with fewer than two values. */
  spread: number | null;
  values: ModelValue[];
};

export type ModelEnsemble = {
  date: string;
  /** The oldest of `fetchedAts`. */
  fetchedAt: string | null;
  /** One for each model that says anything about the date. */
  fetchedAts: string[];
  newSnow: ModelAgreement;
  tMax: ModelAgreement;
  windMax: ModelAgreement;
};

export async function fetchWxModelDays(lon: number, lat: number, days = 7): Promise<ModelDays> {
  const { daily } = await fetchPointForecast({
    latitude: lat,
    longitude: lon,
    daily: 'temperature_2m_max,snowfall_sum,wind_speed_10m_max',
    models: WX_MODELS.map(({ id }) => id).join(),
    forecast_days: days,
  });
  const fetchedAt = new Date().toISOString();
  const dates = timesOf(daily);
  const byModel = WX_MODELS.map(({ id, label }) => [
    label,
    dates.map((date, i) => ({
      model: label,
      date,
      fetchedAt,
      tMaxC: figureAt(daily, `temperature_2m_max_${id}`, i),
      newSnowCm: figureAt(daily, `snowfall_sum_${id}`, i),
      windMaxKmh: figureAt(daily, `wind_speed_10m_max_${id}`, i),
    })),
  ]);
  return Object.fromEntries(byModel);
}

export function modelAgreement(values: ModelValue[], threshold: number): ModelAgreement {
  const present = values.map(({ value }) => value).filter((value) => value !== null);
  const n = present.length;
  if (n === 0) return { agreement: 'nodata', n, mean: null, min: null, max: null, spread: null, values };
  const min = Math.min(...present);
  const max = Math.max(...present);
  const mean = roundHalfUp(present.reduce((sum, value) => sum + value, 0) / n, 1);
  if (n === 1) return { agreement: 'single', n, mean, min, max, spread: null, values };
  const spread = roundHalfUp(max - min, 1);
  return { agreement: spread <= threshold ? 'concur' : 'diverge', n, mean, min, max, spread, values };
}

/** How far the models agree on one date; null when none of them reaches it. */
export function ensembleForDate(models: ModelDays, date: string): ModelEnsemble | null {
  const days = WX_MODELS.map(({ label }) => ({ label, day: models[label].find((day) => day.date === date) }));
  if (days.every(({ day }) => day === undefined)) return null;
  const agreementOn = (figure: Figure) =>
    modelAgreement(
      days.map(({ label, day }) => ({ model: label, value: day?.[figure] ?? null })),
      AGREE_THRESH[figure],
    );
  const fetchedAts = days.flatMap(({ day }) =>
    day && (day.newSnowCm !== null || day.tMaxC !== null || day.windMaxKmh !== null) ? [day.fetchedAt] : [],
  );
  return {
    date,
    fetchedAt: oldestWeatherFetchedAt(fetchedAts),
    fetchedAts,
    newSnow: agreementOn('newSnowCm'),
    tMax: agreementOn('tMaxC'),
    windMax: agreementOn('windMaxKmh'),
  };
}
