import type { FeatureCollection } from 'geojson';
import { circleFC } from '@/map/flat/fieldMapOverlays';
import type { MapOverlay } from '@/platform/mapContract';
import { MAP_FIX_FRESHNESS_COLOR, type MapFixFreshness } from '@/recording/position/mapFix';
import { trackLineCoordinates } from '@/recording/track/trackSegments';
import type { TrackFix } from '@/recording/track/trackTypes';
import { C } from '@/ui/tokens';

/** Where the user is. Without a radius only the dot is drawn. */
export type FollowMapCenter = { lon: number; lat: number; accM: number | null; freshness: MapFixFreshness };

const NOTHING: FeatureCollection = { type: 'FeatureCollection', features: [] };

/** Its breaks stay gaps. */
export function trackLine(fixes: readonly TrackFix[]): MapOverlay {
  const lines = trackLineCoordinates(fixes);
  const data: FeatureCollection =
    lines.length === 0
      ? NOTHING
      : { ...NOTHING, features: [{ type: 'Feature', properties: {}, geometry: { type: 'MultiLineString', coordinates: lines } }] };
  return { id: 'kv-track', data, layers: TRACK };
}

export const accuracyArea = (at: FollowMapCenter | null): MapOverlay => ({
  id: 'kv-acc',
  data: at ? circleFC(at.lat, at.lon, at.accM ?? 0, lookOf(at)) : NOTHING,
  layers: ACCURACY,
});

export const puck = (at: FollowMapCenter | null): MapOverlay => ({
  id: 'kv-puck',
  data: at
    ? { ...NOTHING, features: [{ type: 'Feature', properties: lookOf(at), geometry: { type: 'Point', coordinates: [at.lon, at.lat] } }] }
    : NOTHING,
  layers: PUCK,
});

/** An old position is drawn as one. */
const lookOf = ({ freshness }: FollowMapCenter) => ({ colour: MAP_FIX_FRESHNESS_COLOR[freshness], live: freshness === 'live' ? 1 : 0 });

type Layers = MapOverlay['layers'];

const ROUNDED = { 'line-cap': 'round', 'line-join': 'round' } as const;
const TRACK: Layers = [
  {
    id: 'kv-track-glow',
    type: 'line',
    layout: ROUNDED,
    paint: { 'line-color': C.accent, 'line-width': 8, 'line-opacity': 0.22, 'line-blur': 3 },
  },
  { id: 'kv-track-line', type: 'line', layout: ROUNDED, paint: { 'line-color': C.accent, 'line-width': 4 } },
];

const ACCURACY: Layers = [
  {
    id: 'kv-acc-fill',
    type: 'fill',
    paint: { 'fill-color': ['get', 'colour'], 'fill-opacity': ['case', ['==', ['get', 'live'], 1], 0.15, 0.09] },
  },
  {
    id: 'kv-acc-edge',
    type: 'line',
    paint: { 'line-color': ['get', 'colour'], 'line-width': 1, 'line-opacity': ['case', ['==', ['get', 'live'], 1], 0.5, 0.32] },
  },
];

const PUCK: Layers = [
  {
    id: 'kv-puck-dot',
    type: 'circle',
    paint: {
      'circle-radius': 6,
      'circle-color': ['get', 'colour'],
      'circle-opacity': ['case', ['==', ['get', 'live'], 1], 1, 0.72],
      'circle-stroke-width': 2.5,
      'circle-stroke-color': ['case', ['==', ['get', 'live'], 1], '#ffffff', 'rgba(255,255,255,.55)'],
    },
  },
];
