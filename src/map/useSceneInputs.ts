import { useCallback, useMemo } from 'react';
import { type AtmoSeries, atmoNowIdx, fetchWx, fetchWxAtmo } from '@/conditions/weather';
import type { Area } from '@/core/areas/areas';
import { clamp } from '@/core/numbers';
import type { MapAtmosphere, SceneInputs } from '@/map3d/sceneInputs';
import { useDanger } from '@/ui/hooks';
import { useLoaded } from '@/ui/useLoaded';
import type { MapChoices } from './mapChoices';
import { terrainPaint } from './terrainPaint';

/** What only the mountain in 3D shows: the colours of the ground and the weather of the hour. */
export function useSceneInputs(area: Area, choices: MapChoices & { ready: boolean }) {
  const [lon, lat] = area.center;
  const { value: now } = useLoaded(useCallback(() => fetchWx(lon, lat), [lon, lat]));
  const { value: series } = useLoaded(useCallback(() => fetchWxAtmo(lon, lat), [lon, lat]));
  const [danger] = useDanger(area.id);
  const { mode, slopeTint } = terrainPaint({
    colour: choices.terrainColour,
    base: choices.base,
    in3d: choices.view === '3d',
    ready: choices.ready,
    returnActive: false,
    powderActive: false,
    atesCurated: area.source !== 'global',
  });
  return {
    danger,
    terrainMode: mode,
    slopeTint,
    atmo: useMemo(() => series && atmosphereAt(series, atmoNowIdx(series)), [series]),
    windFromDeg: now?.windFromDeg ?? null,
    gustKmh: now?.gustKmh ?? null,
    freezingLevelM: now?.freezingLevelM ?? null,
  } satisfies Partial<SceneInputs>;
}

/** Null where the cloud cover of that hour is unknown. */
function atmosphereAt({ cloud, visM, wmo }: AtmoSeries, hour: number): MapAtmosphere | null {
  const coverPct = cloud[hour];
  return coverPct === undefined ? null : { cloud: clamp(coverPct / 100, 0, 1), visM: visM[hour] ?? null, wmo: wmo[hour] ?? 0 };
}
