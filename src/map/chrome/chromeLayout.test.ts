import { expect, it } from 'vitest';
import {
  mapBottomChromeTop,
  mapLabelBottomReserve,
  mapRightColumnH,
  mapRightColumnTop,
  mapRouteSheetBottom,
  mapTopmostBottomChromeTop,
} from './chromeLayout';

it('keeps the route sheet and the labels above the highest band at the bottom', () => {
  const dock = mapBottomChromeTop(88, 52);
  const panel = mapBottomChromeTop(299.5, 24);
  const tops = [null, dock, mapTopmostBottomChromeTop([dock, panel, 0, Number.NaN])];
  expect(tops.map((top) => [top, mapRouteSheetBottom(top), mapLabelBottomReserve(top)])).toEqual([
    [null, 150, 202],
    [140, 150, 202],
    [324, 334, 386],
  ]);
});

it('takes a band without a height for none', () => {
  const tops = [0, -3, Number.NaN].map((height) => mapBottomChromeTop(height, 24));
  expect([...tops, mapTopmostBottomChromeTop(tops)]).toEqual([0, 0, 0, null]);
});

it.each([false, true])('keeps the buttons at the right above the dock of a small phone, with zoom buttons: %s', (hasZoomKeys) => {
  const [mapHeight, dockTop] = [557, 201];
  const bottom = mapRightColumnTop(mapHeight, dockTop, hasZoomKeys) + mapRightColumnH(hasZoomKeys);
  expect(mapHeight - bottom).toBeGreaterThan(dockTop);
});
