import { oneOf } from '@/core/json';
import { battery } from '@/platform/battery';
import { keyValue } from '@/platform/keyValue';

/** Each has a pill. While none of these is on, the ground is the photograph taken in summer. */
export const SNOW_BASES = ['winter', 'plain'] as const;
const BASES = ['summer', ...SNOW_BASES] as const;
const COLOURS = ['slope', 'ates', 'none'] as const;
const VIEWS = ['2d', '3d'] as const;

export type MapBase = (typeof BASES)[number];
export type TerrainColour = (typeof COLOURS)[number];
export type ViewMode = (typeof VIEWS)[number];

/** How the user wants to see every peak. */
export type MapPreferences = { base: MapBase; terrainColour: TerrainColour; terrainReturn: boolean; view: ViewMode };

export const DEFAULT_MAP_PREFERENCES: MapPreferences = { base: 'plain', terrainColour: 'none', terrainReturn: false, view: '3d' };

export const MAP_PREF_KEYS = {
  base: 'kelvaron.map.base.v1',
  terrainColour: 'kelvaron.map.terrainColour.v1',
  terrainReturn: 'kelvaron.map.terrainReturn.v1',
  view: 'kelvaron.map.view.v1',
} as const satisfies Record<keyof MapPreferences, string>;
/** Read where no colour is stored: "1" stood for slope colouring. */
export const MAP_PREF_LEGACY_KEYS = { slopeV2: 'kelvaron.map.slope.v2' } as const;

type Stored = string | null;

export const isViewMode = (value: unknown): value is ViewMode => oneOf(VIEWS, value) !== null;

export function decodeMapPreferences(
  base: Stored,
  terrainColour: Stored,
  terrainReturn: Stored,
  view: Stored = null,
  legacySlope: Stored = null,
): MapPreferences {
  const defaultColour = legacySlope === '1' ? 'slope' : DEFAULT_MAP_PREFERENCES.terrainColour;
  return {
    base: oneOf(BASES, base) ?? DEFAULT_MAP_PREFERENCES.base,
    terrainColour: oneOf(COLOURS, terrainColour) ?? defaultColour,
    terrainReturn: terrainReturn === '1',
    view: oneOf(VIEWS, view) ?? DEFAULT_MAP_PREFERENCES.view,
  };
}

/** Until the user has chosen a view, a phone that saves power opens the lighter one. */
export const initialMapViewMode = (stored: Stored, lowPower: boolean): ViewMode =>
  isViewMode(stored) ? stored : lowPower ? '2d' : DEFAULT_MAP_PREFERENCES.view;

const encoded = (preferences: MapPreferences): Record<keyof MapPreferences, string> => ({
  base: preferences.base,
  terrainColour: preferences.terrainColour,
  terrainReturn: preferences.terrainReturn ? '1' : '0',
  view: preferences.view,
});

/** The stored preferences, and the names of those whose stored text makes no sense. */
export async function readMapPreferences(): Promise<{ preferences: MapPreferences; broken: (keyof MapPreferences)[] }> {
  const [base, terrainColour, terrainReturn, view, legacySlope] = await Promise.all([
    keyValue.get(MAP_PREF_KEYS.base),
    keyValue.get(MAP_PREF_KEYS.terrainColour),
    keyValue.get(MAP_PREF_KEYS.terrainReturn),
    keyValue.get(MAP_PREF_KEYS.view),
    keyValue.get(MAP_PREF_LEGACY_KEYS.slopeV2),
  ]);
  const preferences = decodeMapPreferences(base, terrainColour, terrainReturn, view, legacySlope);
  if (!isViewMode(view)) preferences.view = initialMapViewMode(view, await battery.lowPower().catch(() => false));

  const stored = { base, terrainColour, terrainReturn };
  const valid = encoded(preferences);
  const broken = (['base', 'terrainColour', 'terrainReturn'] as const).filter((name) => ![null, valid[name]].includes(stored[name]));
  return { preferences, broken };
}

/** Nobody waits for it: a choice that cannot be kept still holds until the screen closes. */
export function storeMapPreferences(preferences: MapPreferences, names: readonly (keyof MapPreferences)[]): void {
  const texts = encoded(preferences);
  for (const name of names) keyValue.set(MAP_PREF_KEYS[name], texts[name]).catch(() => {});
}
