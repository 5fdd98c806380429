import { expect, it } from 'vitest';
import type { MapPlace } from '@/platform/mapContract';
import { zoomToShow } from './zoomToShow';

const PHONE = { width: 360, height: 720 };
const NISEKO: MapPlace = [140.68, 42.87];
const ANNUPURI: MapPlace = [140.659, 42.875];
const ASAHIDAKE: MapPlace = [142.854, 43.664];
const RISHIRI: MapPlace = [141.242, 45.178];

/** How far a place is drawn from the centre, as a share of the way to the edge. */
function reach([lon, lat]: MapPlace, [x, y]: MapPlace, zoom: number): number {
  const worldDp = 512 * 2 ** zoom;
  const northing = (deg: number) => Math.asinh(Math.tan((deg * Math.PI) / 180)) / (2 * Math.PI);
  return Math.max(
    (Math.abs(x - lon) / 360) * worldDp * (2 / PHONE.width),
    Math.abs(northing(y) - northing(lat)) * worldDp * (2 / PHONE.height),
  );
}

it('comes as close as asked for, unless a place would fall off the map', () => {
  expect(zoomToShow(NISEKO, [NISEKO], PHONE, 8.6)).toBe(8.6);
  expect(zoomToShow(NISEKO, [NISEKO, ANNUPURI], PHONE, 8.6)).toBe(8.6);
  for (const far of [ASAHIDAKE, RISHIRI]) {
    expect(reach(NISEKO, far, zoomToShow(NISEKO, [ANNUPURI, far], PHONE, 8.6))).toBeCloseTo(1, 1);
  }
});
