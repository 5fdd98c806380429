import { type Call, html, json, notFound, type Reply } from './reply';
import { situation } from './situation';

const GSI = 'https://cyberjapandata.gsi.go.jp/xyz';

/** The map style from which a phone downloads its tiles: the very tiles that the 2D map asks for. */
const PACK_STYLE = {
  version: 8,
  name: 'Kelvaron offline map',
  sources: {
    photo: { type: 'raster', tiles: [`${GSI}/seamlessphoto/{z}/{x}/{y}.jpg`], tileSize: 256, minzoom: 2, maxzoom: 18 },
    relief: { type: 'raster', tiles: [`${GSI}/hillshademap/{z}/{x}/{y}.png`], tileSize: 256, minzoom: 2, maxzoom: 16 },
    dem: {
      type: 'raster-dem',
      tiles: ['https://s3.amazonaws.com/elevation-tiles-prod/terrarium/{z}/{x}/{y}.png'],
      encoding: 'terrarium',
      tileSize: 256,
      minzoom: 1,
      maxzoom: 13,
    },
  },
  layers: [
    { id: 'photo', type: 'raster', source: 'photo' },
    { id: 'relief', type: 'raster', source: 'relief', paint: { 'raster-opacity': 0.35 } },
    { id: 'hillshade', type: 'hillshade', source: 'dem' },
  ],
};

/** The look of the 2D maps, where it differs from what the app brings along. */
const STYLE_PRESET = { v: 2, hillshade: { exaggeration: 0.6 }, grade: { saturate: 1 } };

const DOCUMENTS: Record<string, unknown> = {
  '/opsmap/native-pack-style.json': PACK_STYLE,
  '/opsmap/style-preset.json': STYLE_PRESET,
};

/** Whatever the product's web origin serves besides the services that have a file of their own. */
export const webOrigin = ({ path }: Call): Reply => (Object.hasOwn(DOCUMENTS, path) ? json(DOCUMENTS[path]) : unpublished());

/** The origin answers an unknown path with its home page and claims success, unless it is told to be honest. */
export const unpublished = (): Reply =>
  situation.unpublished === '404' ? notFound() : html('<!doctype html><title>Kelvaron</title><p>Ski tours in Hokkaido.</p>');
