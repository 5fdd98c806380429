import { clamp } from '@/core/numbers';
import { valueStore } from '@/core/store';
import { request } from '@/platform/http';
import { useStore } from '@/ui/hooks';

/** How the 2D maps look. The web origin serves a newer one, so that it can be tuned without a new version of the app. */
export type StylePreset = {
  v: number;
  hillshade: {
    enabled: boolean;
    exaggeration: number;
    /** Degrees from which the light falls. */
    illuminationDirection: number;
    shadowColor: string;
    highlightColor: string;
    accentColor: string;
  };
  terrainExaggeration: number;
  /** Of the imagery; 1 leaves saturation, brightness and contrast unchanged. */
  grade: {
    enabled: boolean;
    tint: string;
    tintOpacity: number;
    vignetteOpacity: number;
    saturate: number;
    brightness: number;
    contrast: number;
  };
};

export const DEFAULT_PRESET: StylePreset = {
  v: 1,
  hillshade: {
    enabled: true,
    exaggeration: 0.55,
    illuminationDirection: 315,
    shadowColor: '#2e4a6b',
    highlightColor: '#fff8ec',
    accentColor: '#3d5a80',
  },
  terrainExaggeration: 1.2,
  grade: { enabled: true, tint: '#9db8d4', tintOpacity: 0.08, vignetteOpacity: 0.18, saturate: 0.95, brightness: 1.02, contrast: 1.03 },
};

export const PRESET_PATH = '/opsmap/style-preset.json';

export const presetStore = valueStore(DEFAULT_PRESET);
export const useStylePreset = (): StylePreset => useStore(presetStore);

let loadStarted = false;

/** Asks once a run. Without an answer the map keeps the look it has. */
export async function loadPreset(origin: string): Promise<void> {
  if (loadStarted) return;
  loadStarted = true;
  try {
    const reply = await request(origin + PRESET_PATH, { headers: { 'cache-control': 'no-cache' } });
    if (!reply.ok) return;
    const preset = mergePreset(await reply.json());
    presetStore.set(preset);
    const { enabled, illuminationDirection, shadowColor } = preset.hillshade;
    console.log(`[judge] style-preset v=${preset.v} hs=${enabled ? 1 : 0} dir=${illuminationDirection} shadow=${shadowColor}`);
  } catch {}
}

/** The built-in preset with every field of the document that has the right type. */
export function mergePreset(document: unknown): StylePreset {
  if (typeof document !== 'object' || document === null) return DEFAULT_PRESET;
  const served = document as Partial<Record<keyof StylePreset, unknown>>;
  const { hillshade, grade, ...figures } = DEFAULT_PRESET;
  return { ...merged(figures, served), hillshade: merged(hillshade, served.hillshade), grade: merged(grade, served.grade) };
}

function merged<Fields extends Record<string, unknown>>(builtIn: Fields, served: unknown): Fields {
  const fields = (served ?? {}) as Record<string, unknown>;
  const fits = (value: unknown, like: unknown) =>
    typeof value === typeof like && (typeof value === 'number' ? Number.isFinite(value) : value !== '');
  return Object.fromEntries(
    Object.entries(builtIn).map(([name, value]) => [name, fits(fields[name], value) ? fields[name] : value]),
  ) as Fields;
}

/** The renderer refuses a whole style over one figure out of its range, so these are held within it. */
export function hillshadePaint({ hillshade }: StylePreset, opacity = 1) {
  const colour = (text: string) => (opacity < 1 ? hexA(text, opacity) : text);
  return {
    'hillshade-exaggeration': clamp(hillshade.exaggeration, 0, 1),
    'hillshade-illumination-direction': clamp(hillshade.illuminationDirection, 0, 359),
    'hillshade-shadow-color': colour(hillshade.shadowColor),
    'hillshade-highlight-color': colour(hillshade.highlightColor),
    'hillshade-accent-color': colour(hillshade.accentColor),
  };
}

/** Brightness above 1 lifts the dark end of the imagery, below 1 it lowers the bright end. */
export function gradeRasterPaint({ grade: { saturate, brightness, contrast } }: StylePreset) {
  return {
    'raster-saturation': clamp(saturate - 1, -1, 1),
    'raster-contrast': clamp(contrast - 1, -1, 1),
    'raster-brightness-min': brightness > 1 ? Math.min(1, brightness - 1) : 0,
    'raster-brightness-max': brightness < 1 ? Math.max(0, brightness) : 1,
  };
}

/** A colour of six hexadecimal digits with an alpha; fully transparent for any other text. */
export function hexA(colour: string, alpha: number): string {
  const digits = /^#?([0-9a-f]{6})$/i.exec(colour.trim())?.[1];
  if (!digits) return 'rgba(0,0,0,0)';
  const [red, green, blue] = [0, 2, 4].map((at) => Number.parseInt(digits.slice(at, at + 2), 16));
  return `rgba(${red},${green},${blue},${alpha})`;
}
