import { useEffect, useState } from 'react';
import { type CloudFrame, cloudFrameAt } from '@/conditions/cloudFrame';
import { type CloudForecast, fetchWxClouds } from '@/conditions/clouds';
import { firstHourFrom } from '@/conditions/forecastService';
import type { Area } from '@/core/areas/areas';
import { JST_OFFSET_H, stampAtOffset } from '@/core/calendar';
import { appState } from '@/platform/appState';
import type { TerrainData } from '@/terrain/terrainMeta';

/** The cloud around the summit, for as long as the peak's terrain is held. */
export function useCloudForecast({ center: [lon, lat] }: Area, terrain: TerrainData | null): CloudForecast | null {
  const [forecast, setForecast] = useState<CloudForecast | null>(null);

  useEffect(() => {
    if (!terrain) return;
    let wanted = true;
    async function load(summitM: number) {
      const latest = await fetchWxClouds(lon, lat, summitM);
      // Without a new one the last still tells of the coming days.
      if (wanted && latest) setForecast(latest);
    }
    const [, highestM] = terrain.meta.ele;
    void load(highestM);
    const stop = appState.onChange((inForeground) => inForeground && void load(highestM));
    return () => {
      wanted = false;
      stop();
      setForecast(null);
    };
  }, [lon, lat, terrain]);

  return forecast;
}

/** The forecast at the coming full hour of the Japan clock. A screen may have been open since yesterday, so its own "now" is not used. */
export function cloudFrameNow(forecast: CloudForecast, nowMs: number): CloudFrame | null {
  const now = stampAtOffset(nowMs, JST_OFFSET_H).replace(' ', 'T');
  const hour = firstHourFrom(
    forecast.hours.map(({ time }) => time),
    now,
  );
  return hour < 0 ? null : cloudFrameAt(forecast, hour);
}
