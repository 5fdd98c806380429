import { useMemo, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { hasFacilities, type NearPlace, nearbyLabels, type ResortOsm, type WhereRow, whereAmI, whereRows } from '@/core/areas/places';
import { flatDistanceM } from '@/core/geo';
import { roundHalfUp } from '@/core/numbers';
import type { MapCamera } from '@/platform/mapContract';
import { useResortAreaIds, useResortOsmState } from '@/terrain/facilities';
import type { FollowMapCenter } from './followOverlays';

const LABEL_RADIUS_M = 600;
const MOST_LABELS = 4;
const LABEL_GAP_DP = 110;
/** Farther out, names would cover what they name. */
const COARSEST_LABELLED_M = 4;
/** A scale counts as a new one when it differs by this share. */
const SCALE_STEP = 0.25;

type Nearby = {
  /** Null unless there is something to show besides roads. */
  resort: ResortOsm | null;
  /** The position lies in a ski area whose facilities could not be loaded. */
  unavailable: boolean;
  rows: readonly WhereRow[];
  labels: readonly NearPlace[];
  /** To be told of every move of the map. */
  onScale: (camera: MapCamera) => void;
};

/** The ski area around the position. Nothing is searched again for a step of a few metres. */
export function useNearby(center: FollowMapCenter | null, shown: boolean): Nearby {
  const ids = useResortAreaIds(center?.lat ?? null, center?.lon ?? null);
  const { fc, status } = useResortOsmState(ids);
  const resort = useMemo(() => (hasFacilities(fc) ? fc : null), [fc]);
  const { width } = useWindowDimensions();
  const [metresPerDp, setMetresPerDp] = useState<number | null>(null);

  function onScale({ center: [, lat], bounds: [west, , east] }: MapCamera) {
    const next = flatDistanceM(lat, west, lat, east) / width;
    if (!(next > 0) || !Number.isFinite(next)) return;
    setMetresPerDp((held) => (held !== null && Math.abs(next - held) / held < SCALE_STEP ? held : next));
  }

  const searched = shown ? resort : null;
  const lat = center && roundHalfUp(center.lat, 4);
  const lon = center && roundHalfUp(center.lon, 4);
  const rows = useMemo(
    () => (searched && lat !== null && lon !== null ? whereRows(whereAmI(searched, lat, lon)) : []),
    [searched, lat, lon],
  );
  const labels = useMemo(
    () =>
      searched && lat !== null && lon !== null && metresPerDp !== null && metresPerDp <= COARSEST_LABELLED_M
        ? nearbyLabels(searched, lat, lon, LABEL_RADIUS_M, MOST_LABELS, LABEL_GAP_DP * metresPerDp)
        : [],
    [searched, lat, lon, metresPerDp],
  );
  return { resort, unavailable: ids.length > 0 && status === 'unavailable', rows, labels, onScale };
}
