import { FORECAST_URL, figureAt, type PointForecast, timesOf } from '@/conditions/forecastService';
import { kucheraSLR, MODEL_CM_PER_MM } from '@/conditions/snowDensity';

/** What the forecast of the ranking is asked for. */
export const OM_HOURLY =
  'temperature_2m,snowfall,rain,snow_depth,wind_gusts_10m,wind_speed_10m,wind_direction_10m,relative_humidity_2m,precipitation,freezing_level_height,cloud_cover';

/** One request for any number of places. */
export function buildOmUrl(lats: readonly string[], lons: readonly string[]): string {
  const parameters = {
    latitude: lats.join(),
    longitude: lons.join(),
    past_days: 7,
    forecast_days: 3,
    timezone: 'Asia/Tokyo',
    current: 'temperature_2m,snow_depth,wind_gusts_10m',
    hourly: OM_HOURLY,
  };
  const query = Object.entries(parameters).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `${FORECAST_URL}?${query.join('&')}`;
}

/** The snow of an hour: its water, and how deep it lies at the temperature it fell at. */
export type HourSnow = { waterMm: number; cm: number };

/** With less the hour counts as dry. */
const LEAST_CM = 0.05;

/** Hour by hour; one without a temperature counts with `missingTempC`. */
export const snowfallOf = (hourly: PointForecast['hourly'], missingTempC: number): HourSnow[] =>
  timesOf(hourly).map((_, hour) => {
    const modelCm = figureAt(hourly, 'snowfall', hour) ?? 0;
    if (modelCm <= LEAST_CM) return { waterMm: 0, cm: 0 };
    const tempC = figureAt(hourly, 'temperature_2m', hour) ?? missingTempC;
    const waterMm = modelCm / MODEL_CM_PER_MM;
    return { waterMm, cm: waterMm * kucheraSLR(tempC, figureAt(hourly, 'relative_humidity_2m', hour)) };
  });

export const depthOf = (snow: readonly HourSnow[]): number => snow.reduce((sum, { cm }) => sum + cm, 0);
