import type { Feature, FeatureCollection, Geometry } from 'geojson';
import { type MapMemo, type MemoPlace, memoPointsGeoJson } from '@/community/memos/mapMemos';
import type { AreaHazard } from '@/core/areas/hazards';
import { M_PER_DEG_LAT } from '@/core/geo';
import type { MapExpression, MapOverlay } from '@/platform/mapContract';
import { MAP_FIX_EDGE_COLOR, MAP_FIX_FRESHNESS_COLOR, type MapFixFreshness } from '@/recording/position/mapFix';
import type { MapViewFix } from '@/recording/position/useShownPosition';
import type { FieldRoute } from './fieldRoutes';

// What the flat map of a peak draws over its base. What differs between features is written into their properties.

type Properties = Record<string, string | number>;

const collection = (features: Feature[]): FeatureCollection => ({ type: 'FeatureCollection', features });
const feature = (geometry: Geometry, properties: Properties = {}): Feature => ({ type: 'Feature', geometry, properties });
const point = ({ lon, lat }: { lon: number; lat: number }, properties?: Properties): Feature =>
  feature({ type: 'Point', coordinates: [lon, lat] }, properties);

const CIRCLE_SIDES = 48;

/** A circle on the ground; nothing without a radius. */
export function circleFC(lat: number, lon: number, radiusM: number, properties?: Properties): FeatureCollection {
  if (!(radiusM > 0)) return collection([]);
  const latDeg = radiusM / M_PER_DEG_LAT;
  const lonDeg = latDeg / Math.max(0.05, Math.cos((lat * Math.PI) / 180));
  const ring = Array.from({ length: CIRCLE_SIDES + 1 }, (_, corner) => {
    const angle = ((corner % CIRCLE_SIDES) / CIRCLE_SIDES) * 2 * Math.PI;
    return [lon + Math.cos(angle) * lonDeg, lat + Math.sin(angle) * latDeg];
  });
  return collection([feature({ type: 'Polygon', coordinates: [ring] }, properties)]);
}

export const hazardRings = (hazards: readonly AreaHazard[]): MapOverlay => ({
  id: 'fm-hazard-ring',
  data: collection(hazards.flatMap(({ lat, lon, radiusM, kind }) => circleFC(lat, lon, radiusM, { kind }).features)),
  layers: HAZARD_RINGS,
});

export const routeLines = (routes: readonly FieldRoute[], selected: number | null): MapOverlay => ({
  id: 'fm-routes',
  data: collection(
    routes.flatMap(({ line, name }, index) =>
      line.length < 2
        ? []
        : feature(
            { type: 'LineString', coordinates: line.map(({ lon, lat }) => [lon, lat]) },
            { index, selected: index === selected ? 1 : 0, name: name ?? '' },
          ),
    ),
  ),
  layers: ROUTES,
});

export const hazardPoints = (hazards: readonly AreaHazard[]): MapOverlay => ({
  id: 'fm-hazard-pt',
  data: collection(hazards.map((hazard) => point(hazard, { kind: hazard.kind }))),
  layers: HAZARD_POINTS,
});

export const memoDots = (memos: readonly MapMemo[], focusedId: string | null): MapOverlay => ({
  id: 'fm-memos',
  data: memoPointsGeoJson(memos, focusedId),
  layers: MEMOS,
});

export const pickedPlace = (place: MemoPlace | null): MapOverlay => ({
  id: 'fm-memo-picked',
  data: collection(place ? [point(place)] : []),
  layers: PICKED_PLACE,
});

export const accuracyRing = (fix: MapViewFix | null, freshness: MapFixFreshness): MapOverlay => ({
  id: 'fm-acc',
  data: fix ? circleFC(fix.lat, fix.lon, fix.acc, { colour: MAP_FIX_FRESHNESS_COLOR[freshness] }) : collection([]),
  layers: ACCURACY,
});

export const positionPuck = (fix: MapViewFix | null, freshness: MapFixFreshness): MapOverlay => ({
  id: 'fm-puck',
  data: collection(fix ? [point(fix, { colour: MAP_FIX_FRESHNESS_COLOR[freshness], edge: MAP_FIX_EDGE_COLOR[freshness] })] : []),
  layers: PUCK,
});

type Layers = MapOverlay['layers'];

const HAZARD = '#ff8a5c';
const ifSelected = (yes: string | number, no: string | number): MapExpression => ['case', ['==', ['get', 'selected'], 1], yes, no];

const HAZARD_RINGS: Layers = [
  { id: 'fm-hazard-ring-fill', type: 'fill', paint: { 'fill-color': HAZARD, 'fill-opacity': 0.12 } },
  { id: 'fm-hazard-ring-line', type: 'line', paint: { 'line-color': HAZARD, 'line-width': 1.5, 'line-opacity': 0.6 } },
];

const ROUTE_WIDTH = ifSelected(5, 2.5);

const ROUTES: Layers = [
  // Dark edges: over snow and pale rock the lines alone cannot be seen.
  {
    id: 'fm-route-edge',
    type: 'line',
    layout: { 'line-join': 'round' },
    paint: { 'line-color': '#14243d', 'line-width': 1, 'line-gap-width': ROUTE_WIDTH, 'line-opacity': 0.6 },
  },
  {
    id: 'fm-route-line',
    type: 'line',
    layout: { 'line-cap': 'round', 'line-join': 'round' },
    paint: { 'line-color': ifSelected('#cfe0ff', '#9fb6e0'), 'line-width': ROUTE_WIDTH, 'line-opacity': ifSelected(1, 0.55) },
  },
];

const HAZARD_POINTS: Layers = [
  {
    id: 'fm-hazard-dot',
    type: 'circle',
    paint: { 'circle-radius': 5, 'circle-color': HAZARD, 'circle-stroke-width': 1.5, 'circle-stroke-color': '#2a1c16' },
  },
];

const MEMOS: Layers = [
  {
    id: 'fm-memo-dot',
    type: 'circle',
    paint: {
      'circle-radius': ifSelected(10, 7),
      'circle-color': '#d6e6ee',
      'circle-stroke-width': 2,
      'circle-stroke-color': '#243946',
    },
  },
];

const PICKED_PLACE: Layers = [
  {
    id: 'fm-memo-picked-dot',
    type: 'circle',
    paint: { 'circle-radius': 11, 'circle-color': '#243946', 'circle-stroke-width': 3, 'circle-stroke-color': '#ffffff' },
  },
];

const ACCURACY: Layers = [
  { id: 'fm-acc-fill', type: 'fill', paint: { 'fill-color': ['get', 'colour'], 'fill-opacity': 0.1 } },
  { id: 'fm-acc-line', type: 'line', paint: { 'line-color': ['get', 'colour'], 'line-width': 1, 'line-opacity': 0.45 } },
];

const PUCK: Layers = [
  {
    id: 'fm-puck-dot',
    type: 'circle',
    paint: {
      'circle-radius': 6,
      'circle-color': ['get', 'colour'],
      'circle-stroke-width': 2.5,
      'circle-stroke-color': ['get', 'edge'],
    },
  },
];
