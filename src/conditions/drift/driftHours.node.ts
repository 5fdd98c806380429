import type { DriftWeatherHour } from './driftWeather';

export type Figures = Partial<Omit<DriftWeatherHour, 'time'>>;

/** Hours from midnight on; what is not given is unknown. */
export const hoursOf = (figures: readonly Figures[]): DriftWeatherHour[] =>
  figures.map((figure, i) => ({
    time: `2025-01-${10 + Math.floor(i / 24)}T${String(i % 24).padStart(2, '0')}:00`,
    snowfallCm: null,
    rainMm: null,
    tempC: null,
    rh: null,
    wind10Kmh: null,
    wind10FromDeg: null,
    gust10Kmh: null,
    levels: [],
    ...figure,
  }));

/** 1 cm of the model's snow at -10 °C: 1.43 mm of water, twice as many centimetres. */
export const SNOWFALL: Figures = { snowfallCm: 1, tempC: -10 };
export const SNOWFALL_CM = (1 / 0.7) * 2;
export const westWind = (ms: number): Figures => ({ wind10Kmh: ms * 3.6, wind10FromDeg: 270 });

export const AT_MODEL = { bandsM: [1000], modelElevM: 1000, ridgeM: 1000 };
