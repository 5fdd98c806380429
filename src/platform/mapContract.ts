import type { FeatureCollection } from 'geojson';
import type { ExpressionSpecification, LayerSpecification, StyleSpecification } from 'maplibre-gl';
import type { ReactElement, Ref } from 'react';

export type MapPlace = [lon: number, lat: number];
export type MapBox = readonly [west: number, south: number, east: number, north: number];

/** A style document, version 8. */
export type MapStyle = StyleSpecification;
export type MapExpression = ExpressionSpecification;

type WithoutSource<Layer> = Layer extends { source: string } ? Omit<Layer, 'source' | 'source-layer'> : never;
export type OverlayLayer = WithoutSource<LayerSpecification>;

/** Data drawn over the base style, in layers from the bottom up. What changes is the data; the layers stay as they are. */
export type MapOverlay = { id: string; data: FeatureCollection; layers: readonly OverlayLayer[] };

/** Something of the app's own that stands at a place, above all overlays. */
export type MapMarker = {
  id: string;
  at: MapPlace;
  /** Which part of the element stands on the place. */
  anchor?: 'center' | 'bottom';
  element: ReactElement;
};

export type MapCamera = {
  center: MapPlace;
  zoom: number;
  /** What the map shows. */
  bounds: MapBox;
};

/** Each resolves nothing: the move is over when `onCameraMoved` tells. */
export type MapCommands = {
  /** Shows the whole box, `insetDp` away from every side. */
  fit(box: MapBox, options: { insetDp: number; durationMs: number }): void;
  /** Null keeps the zoom. */
  ease(center: MapPlace, zoom: number | null, durationMs: number): void;
};

/** A flat map with north at the top. */
export type MapViewProps = {
  base: MapStyle;
  /**
   * From the bottom up. They keep this order and outlast a change of the base style. The list names the same overlays as
   * long as the map lives: one with nothing to show holds no features. New data is a new object.
   */
  overlays: readonly MapOverlay[];
  markers?: readonly MapMarker[];
  /** Where the map starts. Later values are not read. */
  start: { center: MapPlace; zoom: number };
  maxZoom: number;
  /** Told once: the camera can be moved, even if no tile has arrived yet. */
  onReady?: () => void;
  /** All that belongs in the picture has been drawn; told after every change of it. */
  onDrawn?: () => void;
  /** `byUser` is false for moves that the app asked for. */
  onCameraMoved?: (camera: MapCamera, byUser: boolean) => void;
  onPress?: (at: MapPlace) => void;
  onLongPress?: (at: MapPlace) => void;
  ref?: Ref<MapCommands>;
};
