import type { MapPlace } from '@/platform/mapContract';
import type { BoxSize } from '@/ui/useBoxSize';

/** The width of the whole world at zoom 0. */
const WORLD_DP = 512;

/** The closest zoom, up to `closest`, at which a map of this size around `center` shows all places. */
export function zoomToShow(
  [lon, lat]: MapPlace,
  places: readonly (readonly [lon: number, lat: number, ...rest: unknown[]])[],
  { width, height }: BoxSize,
  closest: number,
): number {
  // A degree to the north is drawn longer than one to the east.
  const stretch = 1 / Math.cos((lat * Math.PI) / 180);
  let degPerDp = 0;
  for (const [x, y] of places) {
    degPerDp = Math.max(degPerDp, Math.abs(x - lon) / (width / 2), (Math.abs(y - lat) * stretch) / (height / 2));
  }
  return Math.min(closest, Math.log2(360 / WORLD_DP / degPerDp));
}
