import { validateStyleMin } from '@maplibre/maplibre-gl-style-spec';
import { expect, it } from 'vitest';
import { accuracyRing, hazardPoints, hazardRings, memoDots, pickedPlace, positionPuck, routeLines } from '@/map/flat/fieldMapOverlays';
import type { MapOverlay, MapStyle } from '@/platform/mapContract';
import { gsiDarkStyle, gsiStyle } from './baseStyles';
import { osmFacilityLayers } from './facilityOverlay';
import { DEFAULT_PRESET, mergePreset } from './stylePreset';

const look = ({ layers }: MapStyle) => layers.map((layer) => (layer.layout?.visibility === 'none' ? `(${layer.id})` : layer.id));

it('shows imagery or the topographic map, each under its relief', () => {
  expect(look(gsiStyle())).toEqual(['bg', '(base-std)', 'base-photo', 'hill', 'hillshade']);
  const flat = { ...DEFAULT_PRESET, hillshade: { ...DEFAULT_PRESET.hillshade, enabled: false } };
  expect(look(gsiStyle('std', false, flat))).toEqual(['bg', 'base-std', '(base-photo)', '(hill)']);
});

/** The renderer refuses a whole style over a single fault in it. */
it('makes styles that the renderer takes, whatever figures a preset brings', () => {
  const wild = mergePreset({
    hillshade: { exaggeration: 7, illuminationDirection: 360, shadowColor: 'no colour' },
    grade: { saturate: -9, brightness: 40, contrast: 40 },
  });
  const overlays: MapOverlay[] = [
    osmFacilityLayers(null),
    hazardRings([]),
    routeLines([], null),
    hazardPoints([]),
    memoDots([], null),
    pickedPlace(null),
    accuracyRing(null, 'live'),
    positionPuck(null, 'live'),
  ];
  const drawn: MapStyle = {
    version: 8,
    sources: Object.fromEntries(overlays.map(({ id, data }) => [id, { type: 'geojson', data }])),
    layers: overlays.flatMap(({ id, layers }) => layers.map((layer) => ({ ...layer, source: id }))),
  };
  for (const style of [gsiStyle('photo', true, wild), gsiStyle('std'), gsiDarkStyle(), drawn])
    expect(validateStyleMin(style as never)).toEqual([]);
});
