import { useEffect, useState } from 'react';
import type { Area } from '@/core/areas/areas';
import type { AtesState } from '@/map3d/sceneInputs';
import type { TerrainData } from '@/terrain/terrainMeta';
import { useInSight, useNow } from '@/ui/hooks';
import type { MapChoices } from './mapChoices';
import { useReturnField } from './returnField';
import { terrainPaint } from './terrainPaint';
import { useCloudForecast } from './useCloudForecast';
import { usePowderLayer } from './usePowderLayer';
import { useWeatherLayer } from './useWeatherLayer';

/** Often enough for a forecast. */
const CLOCK_MS = 300_000;

type LayerInputs = {
  area: Area;
  terrain: TerrainData | null;
  /** The forecast, which asks for the summit's height, has to wait for another attempt. */
  terrainFailed: boolean;
  choices: MapChoices;
};

export type MapLayers = ReturnType<typeof useMapLayers>;

/** What a peak's map shows over its ground, by what the user has chosen. */
export function useMapLayers({ area, terrain, terrainFailed, choices }: LayerInputs) {
  const { ready, view, panel, base, terrainColour, terrainReturn } = choices;
  const in3d = view === '3d';
  const curated = area.source !== 'global';
  const nowMs = useNow(CLOCK_MS, useInSight());
  const { forecast, state, lookAgain } = useCloudForecast(area, terrain, nowMs);
  const weather = useWeatherLayer(forecast, nowMs, panel === 'cloud');
  const wayBack = useReturnField(area, terrain, in3d && ready && terrainReturn && curated);
  const powder = usePowderLayer(terrain, in3d && panel === 'powder');
  const [ates, onAtesState] = useState<AtesState>('loading');

  const paint = terrainPaint({
    colour: terrainColour,
    base,
    in3d,
    ready,
    returnActive: wayBack.isOn,
    powderActive: powder.isOn,
    atesCurated: curated,
  });
  const { reading, mode, slopeTint } = paint;
  useEffect(() => {
    if (ready) console.log(`[judge] terrain-colour pref=${terrainColour} reading=${reading} mode=${mode} tint=${slopeTint ? 1 : 0}`);
  }, [ready, terrainColour, reading, mode, slopeTint]);

  return {
    nowMs,
    forecast,
    forecastState: terrainFailed ? 'refused' : state,
    lookAgain,
    weather,
    wayBack,
    powder,
    paint,
    ates,
    onAtesState,
  };
}
