import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { MapMemo, MemoPlace } from '@/community/memos/mapMemos';
import { M_PER_DEG_LAT } from '@/core/geo';
import { padBounds, TILE_MAX_Z } from '@/core/tilePacks';
import type { MapCamera, MapCommands } from '@/platform/mapContract';
import type { MapViewFix } from '@/recording/position/useShownPosition';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import { type MapHandoffSlot, mapViewEntry, spanBounds, spanMFromBounds } from '../views/viewHandoff';

/** As deep as the offline map goes. */
export const FIELD_MAP_MAX_ZOOM = TILE_MAX_Z;
const OVERVIEW_INSET_DP = 24;
const LOCATE_ZOOM = Math.min(FIELD_MAP_MAX_ZOOM, 15);
const MOVE_MS = 450;
const MEMO_SPAN_M = 1800;
const MEMO_FOCUS_MS = 350;
const MEMO_PICK_MS = 250;
/** What the top bar covers of the map's height. */
const TOP_BAR_FRAC = 0.12;

export type FieldCameraInputs = {
  fix: MapViewFix | null;
  /** Each rise asks for one move: to the position, or to the whole peak. */
  locateRevision: number;
  overviewRevision: number;
  handoff: MapHandoffSlot;
  memoMode?: boolean;
  /** A new `contextId` asks to see the same memo again. */
  memoFocus?: (MapMemo & { contextId: number }) | null;
  memoPicked?: MemoPlace | null;
  /** How much of the map's height the controls at the bottom cover, from 0 to 1. */
  coveredFrac: number;
};

/** Moves the flat map's camera, and keeps the other view told of where it looks. */
export function useFieldCamera(
  map: RefObject<MapCommands | null>,
  { id: areaId, bbox }: TerrainMeta,
  { fix, locateRevision, overviewRevision, handoff, memoMode, memoFocus, memoPicked, coveredFrac }: FieldCameraInputs,
): { zoom: number; onReady: () => void; onCameraMoved: (camera: MapCamera, byUser: boolean) => void } {
  const [ready, setReady] = useState(false);
  const [zoom, setZoom] = useState(0);
  /** Whether the last move of our own is one to carry over to the other view. The first of all, to the start, is not. */
  const carriesOver = useRef(false);

  const showPeak = (durationMs: number) => map.current?.fit(padBounds(bbox), { insetDp: OVERVIEW_INSET_DP, durationMs });
  const showSpan = ({ lon, lat }: MemoPlace, spanM: number, durationMs: number) =>
    map.current?.fit(spanBounds(lon, lat, spanM), { insetDp: 0, durationMs });

  /** In the middle of what the controls leave free. */
  const showMemoPlace = ({ lat, lon }: MemoPlace, durationMs: number) => {
    const southM = (MEMO_SPAN_M * Math.max(0, coveredFrac - TOP_BAR_FRAC)) / 2;
    showSpan({ lat: lat - southM / M_PER_DEG_LAT, lon }, MEMO_SPAN_M, durationMs);
  };

  function onReady() {
    const left = handoff.read();
    if (left && mapViewEntry(left, areaId, '2d') !== 'fresh') showSpan(left, left.spanM, 0);
    else showPeak(0);
    setReady(true);
  }

  function onCameraMoved({ center: [lon, lat], zoom, bounds }: MapCamera, byUser: boolean) {
    setZoom(zoom);
    const spanM = spanMFromBounds(bounds);
    if (ready && spanM !== null && (byUser || carriesOver.current)) handoff.write({ areaId, from: '2d', lon, lat, spanM });
  }

  const move = (start: () => void) => {
    if (!ready) return;
    carriesOver.current = true;
    start();
  };
  useOnChange(locateRevision, () => move(() => (fix ? map.current?.ease([fix.lon, fix.lat], LOCATE_ZOOM, MOVE_MS) : showPeak(MOVE_MS))));
  useOnChange(overviewRevision, () => move(() => showPeak(MOVE_MS)));

  const shownMemo = (ready && memoMode && memoFocus) || null;
  useOnChange(shownMemo && `${shownMemo.id}:${shownMemo.contextId}`, () => {
    if (!shownMemo) return;
    move(() => showMemoPlace(shownMemo, MEMO_FOCUS_MS));
    console.log(`[judge] field-memo-focus lat=${shownMemo.lat} lon=${shownMemo.lon}`);
  });
  const shownPlace = (ready && memoMode && memoPicked) || null;
  useOnChange(shownPlace, () => shownPlace && move(() => showMemoPlace(shownPlace, MEMO_PICK_MS)));

  return { zoom, onReady, onCameraMoved };
}

/** Acts on each change of a value, not on its first. */
function useOnChange(value: unknown, act: () => void): void {
  const last = useRef(value);
  const onChange = useEffectEvent(act);
  useEffect(() => {
    if (value === last.current) return;
    last.current = value;
    onChange();
  }, [value]);
}
