import type { MapBox, MapPlace } from '@/platform/mapContract';
import type { BoxSize } from '@/ui/useBoxSize';

/** In dp from the top left corner of the map. */
type Cover = { left: number; top: number; right: number; bottom: number };
type Ground = { bounds: MapBox; size: BoxSize };

/** How far the dot of the user's own position reaches, and a member's dot with the name above it, in dp. */
const OWN = { up: 10, down: 10, side: 10 };
export const MEMBER = { up: 36, down: 16, side: 40 };

/** Whether something that lies over the map hides the user's position or a member of the party. */
export const coversSomebody = (cover: Cover, ground: Ground, own: MapPlace | null, members: readonly MapPlace[]): boolean =>
  (own !== null && covers(cover, ground, own, OWN)) || members.some((at) => covers(cover, ground, at, MEMBER));

function covers({ left, top, right, bottom }: Cover, { bounds, size }: Ground, [lon, lat]: MapPlace, dot: typeof OWN): boolean {
  const [west, south, east, north] = bounds;
  const x = ((lon - west) / (east - west)) * size.width;
  // On a map of a day's tour a degree is as long at the top as at the bottom.
  const y = ((north - lat) / (north - south)) * size.height;
  return x + dot.side > left && x - dot.side < right && y + dot.down > top && y - dot.up < bottom;
}
