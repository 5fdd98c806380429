import { type Air, tempAt, windAt } from './air';

/** What the service can be asked for by the hour, in its own names and units. */
const SURFACE: Record<string, (air: Air) => number> = {
  temperature_2m: (air) => tenth(air.tempC),
  dew_point_2m: (air) => tenth(air.dewPointC),
  relative_humidity_2m: (air) => Math.round(air.humidityPct),
  cloud_cover: (air) => Math.round(Math.max(air.lowPct, air.midPct, air.highPct)),
  cloud_cover_low: (air) => Math.round(air.lowPct),
  cloud_cover_mid: (air) => Math.round(air.midPct),
  cloud_cover_high: (air) => Math.round(air.highPct),
  snowfall: (air) => Math.round(air.snowCm * 100) / 100,
  rain: (air) => tenth(air.rainMm),
  precipitation: (air) => tenth(air.rainMm + air.snowCm / 0.7),
  snow_depth: (air) => Math.round(air.snowDepthM * 100) / 100,
  freezing_level_height: (air) => Math.max(0, 10 * Math.round(air.seaLevelC / 0.065)),
  wind_speed_10m: (air) => tenth(air.windKmh),
  wind_gusts_10m: (air) => tenth(air.windKmh * 1.7),
  wind_direction_10m: (air) => Math.round(air.windFromDeg) % 360,
  visibility: (air) => 20 * Math.round(1200 / (1 + 15 * (air.snowCm + air.rainMm))),
  is_day: (air) => Number(air.isDay),
  weather_code: weatherCode,
};

/** Metres above the sea in the standard atmosphere. */
const LEVELS: Record<string, number> = { 925: 785, 900: 1015, 850: 1485, 800: 1980, 700: 3045 };

const AT_LEVEL: Record<string, (air: Air, heightM: number) => number> = {
  temperature: (air, heightM) => tenth(tempAt(air, heightM)),
  geopotential_height: (air, heightM) => Math.round(heightM * (1 + air.seaLevelC / 1000)),
  wind_speed: (air, heightM) => tenth(windAt(air, heightM).kmh),
  wind_direction: (air, heightM) => Math.round(windAt(air, heightM).fromDeg) % 360,
};

/** A day's figures, made from its 24 hours. */
const DAILY: Record<string, [hourly: string, reduce: (values: number[]) => number]> = {
  temperature_2m_max: ['temperature_2m', (values) => Math.max(...values)],
  temperature_2m_min: ['temperature_2m', (values) => Math.min(...values)],
  snowfall_sum: ['snowfall', sum],
  precipitation_sum: ['precipitation', sum],
  wind_speed_10m_max: ['wind_speed_10m', (values) => Math.max(...values)],
  wind_gusts_10m_max: ['wind_gusts_10m', (values) => Math.max(...values)],
  wind_direction_10m_dominant: ['wind_direction_10m', (values) => values[12]!],
};

/** Reads a variable from the air of an hour; null for a name that the service does not know. */
export function hourlyVariable(name: string): ((air: Air) => number) | null {
  const [, figure = '', hPa = ''] = /^(.+)_(\d+)hPa$/.exec(name) ?? [];
  const atLevel = AT_LEVEL[figure];
  const heightM = LEVELS[hPa];
  if (atLevel && heightM !== undefined) return (air) => atLevel(air, heightM);
  return SURFACE[name] ?? null;
}

export function dailyVariable(name: string): ((day: Air[]) => number) | null {
  const [hourly, reduce] = DAILY[name] ?? [];
  const read = hourly && hourlyVariable(hourly);
  return read && reduce ? (day) => reduce(day.map(read)) : null;
}

function weatherCode(air: Air): number {
  if (air.rainMm > 0.1) return air.rainMm > 2 ? 63 : 61;
  if (air.snowCm > 0.05) return air.snowCm > 1.5 ? 75 : air.snowCm > 0.5 ? 73 : 71;
  const cover = Math.max(air.lowPct, air.midPct);
  return cover < 15 ? 0 : cover < 40 ? 1 : cover < 75 ? 2 : 3;
}

function sum(values: number[]): number {
  return Math.round(values.reduce((total, value) => total + value, 0) * 100) / 100;
}

function tenth(value: number): number {
  return Math.round(value * 10) / 10;
}
