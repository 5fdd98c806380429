import { useCallback, useMemo } from 'react';
import type { WxReading } from '@/conditions/captions';
import { type CloudFrame, cloudFrameAt } from '@/conditions/cloudFrame';
import { driftWindFrame } from '@/conditions/drift/driftWindow';
import { type AtmoSeries, atmoNowIdx, fetchWx, fetchWxAtmo } from '@/conditions/weather';
import type { Area } from '@/core/areas/areas';
import { stampInJapan } from '@/core/calendar';
import { staleLine } from '@/core/freshness';
import { clamp, roundHalfUp, twoDigits } from '@/core/numbers';
import { pickStr } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import type { Map3DProps } from '@/map3d/Map3D';
import type { DriftOverlay, MapAtmosphere } from '@/map3d/sceneInputs';
import { useDanger, useLang, useRose, useTranscriptAge } from '@/ui/hooks';
import { useLoaded } from '@/ui/useLoaded';
import { forecastHourNow } from './useCloudForecast';
import type { MapLayers } from './useMapLayers';

/** What only the mountain in 3D shows: the colours of the ground and the weather of the hour. */
export function useSceneInputs(area: Area, layers: MapLayers, clouds: CloudFrame | null) {
  const [lon, lat] = area.center;
  const { value: now } = useLoaded(useCallback(() => fetchWx(lon, lat), [lon, lat]));
  const { value: series } = useLoaded(useCallback(() => fetchWxAtmo(lon, lat), [lon, lat]));
  const [danger] = useDanger(area.id);
  const [rose] = useRose(area.id);
  const { paint, weather, wayBack, powder, forecast, nowMs } = layers;

  const { drift, driftIdx, time } = powder;
  const byWind = powder.isOn && powder.source === 'wind';
  const bySun = powder.isOn && !byWind;
  const driftWind = useMemo(
    () => (byWind ? driftWindFrame(drift.win, drift.budget, driftIdx, forecast) : null),
    [byWind, drift.win, drift.budget, driftIdx, forecast],
  );
  const overlay = useMemo<DriftOverlay | null>(
    () => (byWind ? { res: drift.res, budget: drift.resBudget, idx: driftIdx } : null),
    [byWind, drift.res, drift.resBudget, driftIdx],
  );
  const wx = weatherLayers(weather.isOn, weather.reading);
  const sunHour = bySun && time !== 'allday' ? time : null;
  const atmoHour = series && skyHour(series, nowMs, sunHour);

  return {
    danger,
    rose,
    dangerContextNote: useDangerNote(area, danger),
    terrainMode: paint.mode,
    slopeTint: paint.slopeTint,
    reach: wayBack.isOn ? wayBack.field : null,
    atmo: useMemo(
      () => (weather.isOn && clouds ? skyOf(clouds) : series && atmoHour !== null ? atmosphereAt(series, atmoHour) : null),
      [weather.isOn, clouds, series, atmoHour],
    ),
    windFromDeg: now?.windFromDeg ?? null,
    gustKmh: now?.gustKmh ?? null,
    freezingLevelM: now?.freezingLevelM ?? null,
    powderSeg: powder.isOn ? (bySun ? time : 'allday') : null,
    powderMonth: powder.month,
    drift: overlay,
    clouds: wx.clouds ? clouds : null,
    cloudsHidden: !wx.clouds,
    wind: byWind ? driftWind : clouds,
    windVisible: byWind ? driftWind !== null : wx.wind,
    wxWhen: weather.hour === null || !forecast ? null : japanTimeMs(forecast.days[weather.day]!.date, weather.hour),
    onAtesState: layers.onAtesState,
  } satisfies Partial<Map3DProps>;
}

type WeatherLayers = { clouds: boolean; wind: boolean };

export const WX_NOTHING: WeatherLayers = { clouds: false, wind: false };

/** The mountain shows what the panel tells, while it is open and has a forecast. */
export const weatherLayers = (panelOpen: boolean, reading: WxReading): WeatherLayers =>
  panelOpen ? { clouds: reading !== 'wind', wind: reading !== 'cloud' } : WX_NOTHING;

/** The forecast at the hour that the weather panel stands at, or now. */
export function useCloudFrame({ forecast, weather, nowMs }: MapLayers): CloudFrame | null {
  const hour = weather.hour === null ? forecast && forecastHourNow(forecast, nowMs) : weather.day * 24 + weather.hour;
  return useMemo(() => (forecast && hour !== null ? cloudFrameAt(forecast, hour) : null), [forecast, hour]);
}

const japanTimeMs = (date: string, hour: number): number => Date.parse(`${date}T00:00:00+09:00`) + roundHalfUp(hour * 60) * 60_000;

/** What is to be said beside the slopes of a route: that the danger level is old, or that no bulletin covers this mountain. */
function useDangerNote(area: Area, danger: number): string | null {
  const lang = useLang();
  const { danger: age } = useTranscriptAge(area.id);
  if (!area.sources?.some(({ kind }) => kind === 'bulletin')) return pickStr(UI.bulletinUnavailable, lang);
  return danger > 0 ? staleLine(age, lang) : null;
}

/** The hour of the series that it is now, or today's at the sun's hour on show. */
function skyHour(series: AtmoSeries, nowMs: number, sunHour: number | null): number {
  const now = stampInJapan(nowMs).replace(' ', 'T');
  if (sunHour === null) return atmoNowIdx({ ...series, nowT: now });
  const wanted = `${now.slice(0, 10)}T${twoDigits(clamp(roundHalfUp(sunHour), 8, 17))}:00`;
  const hour = series.times.findIndex((time) => time >= wanted);
  return hour < 0 ? series.times.length - 1 : hour;
}

/** Null where the cloud cover of that hour is unknown. */
function atmosphereAt({ cloud, visM, wmo }: AtmoSeries, hour: number): MapAtmosphere | null {
  const coverPct = cloud[hour];
  return coverPct === undefined ? null : { cloud: clamp(coverPct / 100, 0, 1), visM: visM[hour] ?? null, wmo: wmo[hour] ?? 0 };
}

/** High cloud lets most of the light through. */
function skyOf({ lowPct, midPct, highPct }: CloudFrame): MapAtmosphere | null {
  if (lowPct === null || midPct === null || highPct === null) return null;
  return { cloud: clamp(Math.max(lowPct, midPct, 0.4 * highPct) / 100, 0, 1), visM: null, wmo: 0 };
}
