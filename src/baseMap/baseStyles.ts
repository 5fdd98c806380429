import { ELEVATION_TILE_HOST, GSI_TILE_HOST } from '@/backend/settings';
import type { MapStyle } from '@/platform/mapContract';
import { DEFAULT_PRESET, gradeRasterPaint, hillshadePaint, type StylePreset } from './stylePreset';

export const GSI = `${GSI_TILE_HOST}/xyz`;
export const GSI_ATTRIBUTION = '地理院タイル (国土地理院)';
/** Elevations in Terrarium's encoding. */
export const DEM_TILES = `${ELEVATION_TILE_HOST}/elevation-tiles-prod/terrarium/{z}/{x}/{y}.png`;
export const DEM_ATTRIBUTION = 'Terrarium · Mapzen/AWS · SRTM/GMTED courtesy of the U.S. Geological Survey';

type RasterSource = Extract<MapStyle['sources'][string], { type: 'raster' }>;

const gsiTiles = (path: string, maxzoom: number): RasterSource => ({
  type: 'raster',
  tiles: [GSI + path],
  tileSize: 256,
  minzoom: 2,
  maxzoom,
});
const STANDARD = { ...gsiTiles('/pale/{z}/{x}/{y}.png', 18), attribution: GSI_ATTRIBUTION };
const PHOTO = { ...gsiTiles('/seamlessphoto/{z}/{x}/{y}.jpg', 18), attribution: GSI_ATTRIBUTION };
const RELIEF = gsiTiles('/hillshademap/{z}/{x}/{y}.png', 16);

const visibility = (shown: boolean) => ({ visibility: shown ? 'visible' : 'none' }) as const;

/** Imagery or the topographic map, under painted relief and a hillshade worked out by the renderer. */
export function gsiStyle(mode: 'photo' | 'std' = 'photo', hill = true, preset: StylePreset = DEFAULT_PRESET): MapStyle {
  const isPhoto = mode === 'photo';
  const grade = preset.grade.enabled ? gradeRasterPaint(preset) : {};
  return {
    version: 8,
    sources: {
      'gsi-std': STANDARD,
      'gsi-photo': PHOTO,
      'gsi-hill': RELIEF,
      dem: {
        type: 'raster-dem',
        tiles: [DEM_TILES],
        encoding: 'terrarium',
        tileSize: 256,
        minzoom: 1,
        maxzoom: 13,
        attribution: DEM_ATTRIBUTION,
      },
    },
    layers: [
      { id: 'bg', type: 'background', paint: { 'background-color': '#0b1118' } },
      { id: 'base-std', type: 'raster', source: 'gsi-std', layout: visibility(mode === 'std'), paint: grade },
      {
        id: 'base-photo',
        type: 'raster',
        source: 'gsi-photo',
        layout: visibility(isPhoto),
        paint: { 'raster-fade-duration': 300, ...grade },
      },
      { id: 'hill', type: 'raster', source: 'gsi-hill', layout: visibility(hill), paint: { 'raster-opacity': isPhoto ? 0.35 : 0.55 } },
      ...(preset.hillshade.enabled
        ? [{ id: 'hillshade', type: 'hillshade' as const, source: 'dem', paint: hillshadePaint(preset, isPhoto ? 0.42 : 1) }]
        : []),
    ],
  };
}

/** Nothing but dim relief, for data that shall glow on it. */
export const gsiDarkStyle = (): MapStyle => ({
  version: 8,
  sources: { 'gsi-hill': { ...RELIEF, attribution: GSI_ATTRIBUTION } },
  layers: [
    { id: 'bg', type: 'background', paint: { 'background-color': '#060b13' } },
    { id: 'hill', type: 'raster', source: 'gsi-hill', paint: { 'raster-opacity': 0.22, 'raster-contrast': 0.15 } },
  ],
});
