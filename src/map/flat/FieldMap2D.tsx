import { useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { gsiStyle } from '@/baseMap/baseStyles';
import { osmFacilityLayers } from '@/baseMap/facilityOverlay';
import { useStylePreset } from '@/baseMap/stylePreset';
import { type MapMemo, type MemoPlace, memoCoordinate, nearestMapMemo } from '@/community/memos/mapMemos';
import type { AreaHazard } from '@/core/areas/hazards';
import type { MapCommands, MapPlace } from '@/platform/mapContract';
import { MapView } from '@/platform/mapView';
import type { MapFixFreshness } from '@/recording/position/mapFix';
import { useResortOsmState } from '@/terrain/facilities';
import type { TerrainData } from '@/terrain/terrainMeta';
import type { RouteHandoff } from '@/ui/routeContext';
import { useBoxSize } from '@/ui/useBoxSize';
import { FieldMapNotes } from './FieldMapNotes';
import { FIELD_MAP_MAX_ZOOM, type FieldCameraInputs, useFieldCamera } from './fieldCamera';
import { accuracyRing, hazardPoints, hazardRings, memoDots, pickedPlace, positionPuck, routeLines } from './fieldMapOverlays';
import { nearestRoute, useFieldRoutes } from './fieldRoutes';

export type FieldMap2DProps = RouteHandoff &
  Omit<FieldCameraInputs, 'coveredFrac'> & {
    data: TerrainData;
    hazards: readonly AreaHazard[];
    fixFreshness: MapFixFreshness;
    /** How far the controls at the bottom reach up, in dp. */
    bottomChromeTop: number | null;
    /** Nothing else has the user's attention. */
    invitesTaps?: boolean;
    memoPoints?: readonly MapMemo[];
    /** The next tap chooses the place of a new memo. */
    memoPickMode?: boolean;
    onMemoPress?: (memo: MapMemo) => void;
    onMemoLocationPick?: (place: MemoPlace) => void;
  };

const NO_MEMOS: readonly MapMemo[] = [];

/** The flat map of one peak. */
export function NativeFieldMap2D(props: FieldMap2DProps) {
  const { data, hazards, fix, fixFreshness, bottomChromeTop, invitesTaps = true, onMemoPress, onMemoLocationPick } = props;
  const { memoMode = false, memoPoints = NO_MEMOS, memoFocus = null, memoPickMode = false, memoPicked = null } = props;
  const { meta } = data;
  const preset = useStylePreset();
  const facilities = useResortOsmState([meta.id]).fc;
  const { routes, selected, select } = useFieldRoutes(meta, props);
  const map = useRef<MapCommands>(null);
  const [size, onLayout] = useBoxSize();
  const coveredFrac = size ? (bottomChromeTop ?? 0) / size.height : 0;
  const { zoom, onReady, onCameraMoved } = useFieldCamera(map, meta, { ...props, coveredFrac });

  const base = useMemo(() => gsiStyle('photo', true, preset), [preset]);
  const focusedId = memoFocus?.id ?? null;
  const overlays = [
    useMemo(() => osmFacilityLayers(facilities), [facilities]),
    useMemo(() => hazardRings(hazards), [hazards]),
    useMemo(() => routeLines(routes, selected), [routes, selected]),
    useMemo(() => hazardPoints(hazards), [hazards]),
    useMemo(() => memoDots(memoMode ? memoPoints : NO_MEMOS, focusedId), [memoMode, memoPoints, focusedId]),
    useMemo(() => pickedPlace(memoPicked), [memoPicked]),
    useMemo(() => accuracyRing(fix, fixFreshness), [fix, fixFreshness]),
    useMemo(() => positionPuck(fix, fixFreshness), [fix, fixFreshness]),
  ];

  function onPress([lon, lat]: MapPlace) {
    const place = memoCoordinate({ lat, lon });
    if (!place) return;
    if (memoPickMode) {
      onMemoLocationPick?.(place);
    } else if (memoMode) {
      const memo = nearestMapMemo(memoPoints, place, zoom);
      if (memo) onMemoPress?.(memo);
    } else {
      const route = nearestRoute(routes, lat, lon, zoom);
      if (route !== null) select(route === selected ? null : route);
    }
  }

  function onLongPress([lon, lat]: MapPlace) {
    const place = memoMode ? memoCoordinate({ lat, lon }) : null;
    if (place) onMemoLocationPick?.(place);
  }

  return (
    <View onLayout={onLayout} style={styles.map}>
      <MapView
        ref={map}
        base={base}
        overlays={overlays}
        start={{ center: [...meta.center], zoom: 12 }}
        maxZoom={FIELD_MAP_MAX_ZOOM}
        onReady={onReady}
        onDrawn={() => console.log('[judge] field2d-idle')}
        onCameraMoved={onCameraMoved}
        onPress={onPress}
        onLongPress={onLongPress}
      />
      <FieldMapNotes
        zoom={zoom}
        bottomChromeTop={bottomChromeTop}
        showsFacilities={facilities !== null}
        invites={invitesTaps && !memoMode && routes.length > 0}
        routeName={memoMode || selected === null ? null : (routes[selected]?.name ?? '')}
        onClearRoute={() => select(null)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ map: { flex: 1 } });
