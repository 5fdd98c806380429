import { useState } from 'react';
import type { WxReading } from '@/conditions/captions';
import type { Area } from '@/core/areas/areas';
import { dismissPickerHint, pickerHintPending } from '@/core/persistence';
import type { AtesState } from '@/map3d/sceneInputs';
import type { TerrainData } from '@/terrain/terrainMeta';
import { useInSight, useNow } from '@/ui/hooks';
import { usePendingHint } from '@/ui/usePendingHint';
import type { BandId } from '../chrome/BottomChromeBand';
import { dockSlot } from '../chrome/chromeLayout';
import type { PillId } from '../dock/seats';
import { usePills } from '../dock/usePills';
import { usePowder } from '../panels/usePowder';
import { useWeatherPanel } from '../panels/useWeatherPanel';
import { type MapChoices, useMapChoices } from './mapChoices';
import type { MapBase, TerrainColour, ViewMode } from './mapPreferences';
import { useReturnField } from './returnField';
import { chooseTerrainColour, terrainChips, terrainPaint } from './terrainPaint';
import { useCloudForecast } from './useCloudForecast';

/** Often enough for a forecast. */
const CLOCK_MS = 300_000;

type LayerInputs = {
  area: Area;
  terrain: TerrainData | null;
  /** The forecast, which asks for the summit's height, has to wait for another attempt. */
  terrainFailed: boolean;
  focused: boolean;
  hazardCount: number;
};

export type MapLayers = ReturnType<typeof useMapLayers>;

/** All that a peak's map can show over its ground, and what the user has chosen of it. */
export function useMapLayers({ area, terrain, terrainFailed, focused, hazardCount }: LayerInputs) {
  const { choose, show, ...choices } = useMapChoices();
  const { ready, view, layer, base } = choices;
  const nowMs = useNow(CLOCK_MS, useInSight());
  const { forecast, state, lookAgain } = useCloudForecast(area, terrain, nowMs);
  const wx = terrainFailed ? 'refused' : state;
  const weather = useWeatherPanel(forecast, nowMs, focused);
  const [hazardsOpen, setHazardsOpen] = useState(false);
  const [openHazard, setOpenHazard] = useState<string | null>(null);
  /** These take turns: a small phone has no room for two. */
  const [unfolded, setUnfolded] = useState<'details' | 'more' | 'colours' | null>(null);
  const [legendOpen, setLegendOpen] = useState(false);
  const [ates, onAtesState] = useState<AtesState>('loading');
  const [coachPending, endCoach] = usePendingHint(pickerHintPending, dismissPickerHint);

  const in3d = view === '3d';
  const curated = area.source !== 'global';
  const returnActive = in3d && ready && choices.terrainReturn && curated;
  const powderActive = in3d && layer === 'powder';
  const wayBack = useReturnField(area, terrain, returnActive);
  const powder = usePowder(terrain, powderActive);
  const paint = terrainPaint({
    colour: choices.terrainColour,
    base,
    in3d,
    ready,
    returnActive,
    powderActive,
    atesCurated: curated,
  });

  const pills = usePills({
    seats: { in3d, wx, returnCurated: curated, hazardCount },
    situation: () => `view=${view} haz=${hazardsOpen ? 1 : 0} more=${unfolded === 'more' ? 1 : 0}`,
    onRefused: (reason) => (reason === 'wxNone' || reason === 'wxRefused') && lookAgain(),
    onPressed: endCoach,
  });

  /** The way back and other colours of the ground take turns. */
  const withoutReturn = (changes: Partial<MapChoices>) =>
    choose(choices.terrainReturn && curated ? { ...changes, terrainReturn: false } : changes);
  const closePowder = () => choose({ layer: base });

  function openWeather(reading: WxReading) {
    if (!forecast) return lookAgain();
    if (layer === 'powder') closePowder();
    setHazardsOpen(false);
    weather.openWith(reading);
  }

  function chooseBase(pressed: MapBase) {
    const chosen = pressed === layer && !returnActive ? 'summer' : pressed;
    withoutReturn({ base: chosen, layer: chosen });
  }

  const toggle = (part: typeof unfolded) => setUnfolded(unfolded === part ? null : part);

  const act: Record<PillId, () => void> = {
    cloud: () => openWeather('cloud'),
    wind: () => openWeather('wind'),
    return: () => choose({ terrainReturn: !choices.terrainReturn }),
    terrain: () => toggle('colours'),
    powder() {
      setUnfolded(null);
      powder.startAfresh();
      withoutReturn({ layer: 'powder' });
    },
    more: () => toggle('more'),
    hazards() {
      if (layer === 'powder') closePowder();
      setHazardsOpen(true);
    },
    winter: () => chooseBase('winter'),
    plain: () => chooseBase('plain'),
  };

  function closeAll() {
    setUnfolded(null);
    setHazardsOpen(false);
    weather.close();
  }

  const panel: BandId | null = weather.open ? 'cloud' : hazardsOpen ? 'hazards' : powderActive ? 'powder' : null;
  const closePanel = panel === 'cloud' ? weather.close : panel === 'hazards' ? () => setHazardsOpen(false) : closePowder;

  return {
    ready,
    view,
    in3d,
    nowMs,
    forecast,
    wx,
    weather,
    powder,
    wayBack,
    colour: choices.terrainColour,
    paint,
    ates,
    onAtesState,
    returnActive,
    powderActive,
    ...pills,
    hazardCount,
    unfolded: unfolded === 'colours' && !in3d ? null : unfolded,
    setUnfolded,
    toggle,
    act,
    isOn: {
      return: returnActive,
      terrain: paint.reading !== 'none',
      more: unfolded === 'more',
      winter: in3d && !returnActive && layer === 'winter',
      plain: in3d && !returnActive && layer === 'plain',
    } as Partial<Record<PillId, boolean>>,
    coachShown: coachPending && in3d && forecast !== null,
    endCoach,
    legend: dockSlot({ in3d, terrainLoaded: terrain !== null, returnActive, reading: paint.reading }).legend,
    legendOpen,
    setLegendOpen,
    chips: terrainChips(paint.reading, curated, ates),
    chooseColour(pressed: TerrainColour): void {
      const { colour, returnOff } = chooseTerrainColour(paint.reading, pressed, returnActive);
      choose(returnOff ? { terrainColour: colour, terrainReturn: false } : { terrainColour: colour });
    },
    /** The one panel that stands in the dock's place. */
    panel,
    openWeather,
    hazardNotes: { unfolded: openHazard, onUnfold: setOpenHazard },
    closePanel,
    /** Leaves the flat map alone on the screen, for the field memos. */
    keepFlat(): void {
      closeAll();
      choose(in3d ? { view: '2d', layer: base } : { layer: base });
    },
    /** The same for this time only, where the user has not asked for the flat map. */
    showFlat(): void {
      closeAll();
      show({ view: '2d', layer: base });
    },
    switchView(next: ViewMode): void {
      if (unfolded === 'colours') setUnfolded(null);
      choose({ view: next });
    },
  };
}
