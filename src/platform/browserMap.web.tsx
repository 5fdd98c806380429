import {
  AJAXError,
  addProtocol,
  Map as BrowserMap,
  Marker as BrowserMarker,
  type GeoJSONSource,
  type MapMouseEvent,
  type MapTouchEvent,
  type RequestParameters,
} from 'maplibre-gl';
import { type RefObject, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import type { MapMarker, MapOverlay, MapPlace, MapStyle, MapViewProps } from './mapContract';
import { storedTile } from './tileStore.web';

export function BrowserMapView({
  base,
  overlays,
  markers,
  start,
  maxZoom,
  onReady,
  onDrawn,
  onCameraMoved,
  onPress,
  onLongPress,
  ref,
}: MapViewProps) {
  const box = useRef<HTMLDivElement>(null);
  const map = useRef<BrowserMap>(null);
  /** The same, for what is drawn on it. */
  const [ground, setGround] = useState<BrowserMap | null>(null);
  /** The move of the app's that the camera is making. */
  const underWay = useRef<Move>(null);
  /** What the renderer was given last; null until it has taken in its first style. */
  const shown = useRef<Picture>(null);

  const show = useEffectEvent(() => {
    if (!map.current || !shown.current) return;
    change(map.current, shown.current, { base, overlays });
    shown.current = { base, overlays };
  });

  const tellReady = useEffectEvent(() => onReady?.());
  const create = useEffectEvent((container: HTMLDivElement) => {
    const first = { base, overlays };
    const made = new BrowserMap({
      container,
      style: wholeStyle(first),
      ...start,
      maxZoom,
      transformRequest: fromPackOrNetwork,
      attributionControl: false,
      dragRotate: false,
      pitchWithRotate: false,
      touchPitch: false,
      renderWorldCopies: false,
    });
    made.touchZoomRotate.disableRotation();
    made.keyboard.disableRotation();
    // The only rules of the renderer's style sheet that a map without controls needs.
    made.getCanvas().style.position = 'absolute';
    made.getCanvasContainer().style.touchAction = 'none';

    made.once('style.load', () => {
      shown.current = first;
      show();
      tellReady();
    });
    return made;
  });

  const tellDrawn = useEffectEvent(() => onDrawn?.());
  const tellMoved = useEffectEvent((byUser: boolean) => {
    const { lng, lat } = map.current!.getCenter();
    const [[west, south], [east, north]] = map.current!.getBounds().toArray();
    onCameraMoved?.({ center: [lng, lat], zoom: map.current!.getZoom(), bounds: [west, south, east, north] }, byUser);
  });
  const tellPress = useEffectEvent((at: MapPlace) => onPress?.(at));
  const tellLongPress = useEffectEvent((at: MapPlace) => onLongPress?.(at));

  useEffect(() => {
    const made = create(box.current!);
    map.current = made;
    setGround(made);
    made.on('idle', tellDrawn);
    made.on('moveend', ({ originalEvent }) => {
      underWay.current = null;
      tellMoved(originalEvent !== undefined);
    });
    // A move aims at the middle that the map had when it began.
    made.on('resize', () => underWay.current && begin(made, underWay.current, underWay));
    hearPresses(made, tellPress, tellLongPress);
    const stopRetrying = retryTiles(made);
    return () => {
      stopRetrying();
      made.remove();
    };
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: both belong to what is shown
  useEffect(show, [base, overlays]);

  useImperativeHandle(ref, () => {
    const move = (start: Move) => map.current && begin(map.current, start, underWay);
    return {
      fit: ([west, south, east, north], { insetDp, durationMs }) =>
        move((on) => on.fitBounds([west, south, east, north], { padding: insetDp, duration: durationMs, linear: true })),
      ease: (center, zoom, durationMs) => move((on) => on.easeTo({ center, ...(zoom !== null && { zoom }), duration: durationMs })),
    };
  });

  return (
    <div ref={box} style={{ flex: 1, position: 'relative', overflow: 'hidden', userSelect: 'none' }}>
      {ground && markers?.map((marker) => <PlacedMarker key={marker.id} map={ground} {...marker} />)}
    </div>
  );
}

type Move = (on: BrowserMap) => void;

function begin(map: BrowserMap, move: Move, underWay: RefObject<Move | null>): void {
  move(map);
  underWay.current = map.isMoving() ? move : null;
}

function PlacedMarker({ map, at: [lon, lat], anchor, element }: MapMarker & { map: BrowserMap }) {
  const [host] = useState(() => document.createElement('div'));
  useEffect(() => {
    // The renderer's style sheet, which would say so, is not loaded.
    Object.assign(host.style, { position: 'absolute', top: 0, left: 0 });
    const marker = new BrowserMarker({ element: host, anchor }).setLngLat([lon, lat]).addTo(map);
    return () => void marker.remove();
  }, [map, host, lon, lat, anchor]);
  return createPortal(element, host);
}

type Picture = { base: MapStyle; overlays: readonly MapOverlay[] };

const wholeStyle = ({ base, overlays }: Picture): MapStyle => ({
  ...base,
  sources: { ...base.sources, ...Object.fromEntries(overlays.map(({ id, data }) => [id, { type: 'geojson' as const, data }])) },
  layers: [...base.layers, ...overlays.flatMap(({ id, layers }) => layers.map((layer) => ({ ...layer, source: id })))],
});

function change(map: BrowserMap, before: Picture, next: Picture): void {
  if (next.base !== before.base) {
    // The renderer compares the two styles and keeps what they share, tiles included.
    map.setStyle(wholeStyle(next));
    return;
  }
  next.overlays.forEach(({ id, data }, i) => {
    if (data !== before.overlays[i]?.data) map.getSource<GeoJSONSource>(id)?.setData(data);
  });
}

const TILE = 'tile+';
addProtocol(`${TILE}https`, async ({ url }, { signal }) => {
  const address = url.slice(TILE.length);
  return { data: (await storedTile(address)) ?? (await fetchedTile(address, signal)) };
});

async function fetchedTile(url: string, signal: AbortSignal): Promise<ArrayBuffer> {
  const reply = await fetch(url, { signal });
  if (!reply.ok) throw new AJAXError(reply.status, reply.statusText, url, await reply.blob());
  return reply.arrayBuffer();
}

/**
 * Tiles come from the offline packs where these hold them. This has to answer at once: a tile that the renderer gives up while
 * it waits for an address stops its whole queue of pictures.
 */
const fromPackOrNetwork = (url: string, kind?: string): RequestParameters => ({ url: kind === 'Tile' ? TILE + url : url });

const LONG_PRESS_MS = 500;
/** A second tap within this time makes the pair a zoom. */
const DOUBLE_TAP_MS = 300;

/** The renderer knows clicks only. A finger or button that stays down, and in place, makes a long press and no click. */
function hearPresses(map: BrowserMap, onPress: (at: MapPlace) => void, onLongPress: (at: MapPlace) => void): void {
  let timer: ReturnType<typeof setTimeout>;
  let wasLong = false;
  let tap: ReturnType<typeof setTimeout> | undefined;

  function down(event: MapMouseEvent | MapTouchEvent) {
    clearTimeout(timer);
    wasLong = false;
    if ('points' in event && event.points.length > 1) return;
    timer = setTimeout(() => {
      wasLong = true;
      onLongPress(event.lngLat.toArray());
    }, LONG_PRESS_MS);
  }
  const end = () => clearTimeout(timer);

  map.on('mousedown', down);
  map.on('touchstart', down);
  for (const event of ['mouseup', 'touchend', 'touchcancel', 'movestart', 'remove'] as const) map.on(event, end);
  map.on('touchend', ({ originalEvent }) => {
    // Else the browser plays the press again, as one of a mouse.
    if (wasLong) originalEvent.preventDefault();
  });
  map.on('click', ({ lngLat }) => {
    const isSecond = tap !== undefined;
    clearTimeout(tap);
    tap = undefined;
    if (wasLong || isSecond) return;
    tap = setTimeout(() => {
      tap = undefined;
      onPress(lngLat.toArray());
    }, DOUBLE_TAP_MS);
  });
  map.on('remove', () => clearTimeout(tap));
  // Keeps the browser's own menu from opening.
  map.on('contextmenu', () => {});
}

const TILE_RETRY_MS = 5000;

/** Asks again for tiles that did not arrive, as the phone's renderer does by itself. */
function retryTiles(map: BrowserMap): () => void {
  let missing: { sourceId: string; tileKey: string }[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;
  map.on('error', (event) => {
    const { error, sourceId, tile } = event as typeof event & { sourceId?: string; tile?: { tileID: { key: string } } };
    if (!sourceId || !tile) {
      console.log('map renderer', error);
      return;
    }
    missing.push({ sourceId, tileKey: tile.tileID.key });
    timer ??= setTimeout(() => {
      timer = undefined;
      const tiles = missing;
      missing = [];
      // The renderer's public way to refresh tiles draws them at once, although they have no picture yet.
      for (const { sourceId, tileKey } of tiles) map.style.tileManagers[sourceId]?._reloadTile(tileKey, 'loading');
    }, TILE_RETRY_MS);
  });
  return () => clearTimeout(timer);
}
