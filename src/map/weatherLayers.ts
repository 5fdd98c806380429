import type { WxReading } from '@/conditions/captions';
import { instantMs, JST_OFFSET_H, stampAtOffset } from '@/core/calendar';

/** The weather that the mountain in 3D shows. */
export type WeatherLayers = { clouds: boolean; wind: boolean };

export const WX_NOTHING: WeatherLayers = { clouds: false, wind: false };

/** The mountain shows what the panel tells, while it is open and has a forecast. */
export const weatherLayers = (panelOpen: boolean, reading: WxReading): WeatherLayers =>
  panelOpen ? { clouds: reading !== 'wind', wind: reading !== 'cloud' } : WX_NOTHING;

/** When a forecast was fetched, as in "2026-01-15 08:59 JST". */
export function weatherFetchedJst(stamp: string | null | undefined): string | null {
  const ms = instantMs(stamp);
  return ms === null ? null : `${stampAtOffset(ms, JST_OFFSET_H)} JST`;
}
