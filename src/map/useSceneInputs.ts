import { useCallback, useEffect, useMemo } from 'react';
import { type AtmoSeries, atmoNowIdx, fetchWx, fetchWxAtmo } from '@/conditions/weather';
import type { Area } from '@/core/areas/areas';
import { staleLine } from '@/core/freshness';
import { clamp } from '@/core/numbers';
import { pickStr } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import type { Map3DProps } from '@/map3d/Map3D';
import type { MapAtmosphere } from '@/map3d/sceneInputs';
import { useDanger, useLang, useRose, useTranscriptAge } from '@/ui/hooks';
import { useLoaded } from '@/ui/useLoaded';
import type { MapChoices } from './mapChoices';
import { type TerrainPaint, terrainPaint } from './terrainPaint';

/** What only the mountain in 3D shows: the colours of the ground and the weather of the hour. */
export function useSceneInputs(area: Area, choices: MapChoices & { ready: boolean }) {
  const [lon, lat] = area.center;
  const { value: now } = useLoaded(useCallback(() => fetchWx(lon, lat), [lon, lat]));
  const { value: series } = useLoaded(useCallback(() => fetchWxAtmo(lon, lat), [lon, lat]));
  const [danger] = useDanger(area.id);
  const [rose] = useRose(area.id);
  const paint = terrainPaint({
    colour: choices.terrainColour,
    base: choices.base,
    in3d: choices.view === '3d',
    ready: choices.ready,
    returnActive: false,
    powderActive: false,
    atesCurated: area.source !== 'global',
  });
  usePaintLog(choices, paint);
  return {
    danger,
    rose,
    dangerContextNote: useDangerNote(area, danger),
    terrainMode: paint.mode,
    slopeTint: paint.slopeTint,
    atmo: useMemo(() => series && atmosphereAt(series, atmoNowIdx(series)), [series]),
    windFromDeg: now?.windFromDeg ?? null,
    gustKmh: now?.gustKmh ?? null,
    freezingLevelM: now?.freezingLevelM ?? null,
  } satisfies Partial<Map3DProps>;
}

/** What is to be said beside the slopes of a route: that the danger level is old, or that no bulletin covers this mountain. */
function useDangerNote(area: Area, danger: number): string | null {
  const lang = useLang();
  const { danger: age } = useTranscriptAge(area.id);
  if (!area.sources?.some(({ kind }) => kind === 'bulletin')) return pickStr(UI.bulletinUnavailable, lang);
  return danger > 0 ? staleLine(age, lang) : null;
}

function usePaintLog({ ready, terrainColour }: MapChoices & { ready: boolean }, { reading, mode, slopeTint }: TerrainPaint): void {
  useEffect(() => {
    if (ready) console.log(`[judge] terrain-colour pref=${terrainColour} reading=${reading} mode=${mode} tint=${slopeTint ? 1 : 0}`);
  }, [ready, terrainColour, reading, mode, slopeTint]);
}

/** Null where the cloud cover of that hour is unknown. */
function atmosphereAt({ cloud, visM, wmo }: AtmoSeries, hour: number): MapAtmosphere | null {
  const coverPct = cloud[hour];
  return coverPct === undefined ? null : { cloud: clamp(coverPct / 100, 0, 1), visM: visM[hour] ?? null, wmo: wmo[hour] ?? 0 };
}
