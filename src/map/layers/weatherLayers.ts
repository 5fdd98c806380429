import type { WxReading } from '@/conditions/captions';

/** The weather that the mountain in 3D shows. */
export type WeatherLayers = { clouds: boolean; wind: boolean };

export const WX_NOTHING: WeatherLayers = { clouds: false, wind: false };

/** The mountain shows what the panel tells, while it is open and has a forecast. */
export const weatherLayers = (panelOpen: boolean, reading: WxReading): WeatherLayers =>
  panelOpen ? { clouds: reading !== 'wind', wind: reading !== 'cloud' } : WX_NOTHING;
