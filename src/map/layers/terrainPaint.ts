import type { AtesState, TerrainMode } from '@/map3d/sceneInputs';
import type { MapBase, TerrainColour } from './mapPreferences';

/** `reading` is the colouring in effect; slope colours lie over any mode. */
export type TerrainPaint = { reading: TerrainColour; mode: TerrainMode; slopeTint: boolean };

type PaintInputs = {
  colour: TerrainColour;
  base: MapBase;
  in3d: boolean;
  /** The preferences are known. */
  ready: boolean;
  returnActive: boolean;
  powderActive: boolean;
  /** Peaks that users add have no avalanche terrain. */
  atesCurated: boolean;
};

/** What the ground shows of all that is chosen: the way back and the powder layer silence its other colours. */
export function terrainPaint({ colour, base, in3d, ready, returnActive, powderActive, atesCurated }: PaintInputs): TerrainPaint {
  const silenced = !in3d || !ready || returnActive || powderActive || (colour === 'ates' && !atesCurated);
  const reading = silenced ? 'none' : colour;
  const mode = returnActive ? 'return' : reading === 'ates' ? 'ates' : powderActive ? 'powder' : base === 'summer' ? 'photo' : base;
  return { reading, mode, slopeTint: reading === 'slope' };
}

/** What a press on a colour chip means: the one in effect is switched off, another one also takes the place of the way back. */
export function chooseTerrainColour(
  reading: TerrainColour,
  pressed: TerrainColour,
  returnActive: boolean,
): { colour: TerrainColour; returnOff: boolean } {
  const colour = pressed === reading ? 'none' : pressed;
  return { colour, returnOff: returnActive && colour !== 'none' };
}

export type TerrainChip = {
  id: TerrainColour;
  selected: boolean;
  enabled: boolean;
  reason: 'loading' | 'none' | null;
  note: 'unreachable' | 'uncurated' | null;
};

export function terrainChips(reading: TerrainColour, curated: boolean, ates: AtesState): TerrainChip[] {
  const reason = !curated ? 'none' : ates === 'ready' ? null : ates;
  const plain = (id: TerrainColour): TerrainChip => ({ id, selected: reading === id, enabled: true, reason: null, note: null });
  return [
    plain('slope'),
    // One that is on can always be switched off.
    {
      ...plain('ates'),
      enabled: reading === 'ates' || reason === null,
      reason,
      note: reason === 'none' ? (curated ? 'unreachable' : 'uncurated') : null,
    },
    plain('none'),
  ];
}

export type MapLegend = 'return' | 'ates' | 'slope';

/** What the dock explains above its pills: the colours of the terrain, or else the day's sky. */
export function dockSlot(map: { in3d: boolean; terrainLoaded: boolean; returnActive: boolean; reading: TerrainColour }): {
  legend: MapLegend | null;
  restStrip: boolean;
} {
  const colours = map.returnActive ? 'return' : map.reading;
  const legend = map.in3d && map.terrainLoaded && colours !== 'none' ? colours : null;
  return { legend, restStrip: legend === null };
}
