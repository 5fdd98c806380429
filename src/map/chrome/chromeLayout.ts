import { roundHalfUp } from '@/core/numbers';

// The geometry that everything floating over the map shares, so that nothing covers anything else. Lengths are in dp.
// Tops and bottom offsets are measured upwards from the bottom edge of the map screen.

/** The ground on which words can be read over any map, with an edge that shows where there is none yet. */
export const MAP_SURFACE = { backgroundColor: 'rgba(11,17,24,.84)', borderWidth: 1, borderColor: 'rgba(194,206,220,.3)' };

/** The ground of the credits at the map's foot, which must be readable on snow in the sun and hide little of it. */
export const MAP_CREDIT_GROUND = 'rgba(11,17,24,.62)';

/** From this text size on, what unfolds over the map takes less of it, so that the summit stays in sight. */
export const MAP_LARGE_TEXT = 1.3;

/** Height and least width of a floating button. */
export const MAP_FAB_SIZE = 44;
export const MAP_FAB_GAP = 8;

const stackH = (buttons: number): number => buttons * MAP_FAB_SIZE + (buttons - 1) * MAP_FAB_GAP;

/** The column of the position button and the view switch. */
export const MAP_RIGHT_COLUMN_RIGHT = 14;
/** Its top, as a fraction of the map's height. */
export const MAP_RIGHT_COLUMN_TOP_FRAC = 0.4;
export const MAP_RIGHT_COLUMN_KEYS = 2;
export const MAP_RIGHT_COLUMN_H = stackH(MAP_RIGHT_COLUMN_KEYS);
/** The zoom buttons of the 3D view, for those who use a screen reader. */
export const MAP_A11Y_ZOOM_KEYS = 2;
export const MAP_A11Y_ZOOM_H = stackH(MAP_A11Y_ZOOM_KEYS);

export const mapRightColumnH = (hasZoomKeys: boolean): number => MAP_RIGHT_COLUMN_H + (hasZoomKeys ? MAP_FAB_GAP + MAP_A11Y_ZOOM_H : 0);

export const MAP_DOCK_BOTTOM = 52;
export const MAP_DOCK_ROW_H = 44;
export const MAP_DOCK_GAP = 8;
export const MAP_LEGEND_STRIP_H = 36;
/** With one row of pills and one strip. */
export const MAP_DOCK_TOP = MAP_DOCK_BOTTOM + MAP_DOCK_ROW_H + MAP_DOCK_GAP + MAP_LEGEND_STRIP_H;

export const MAP_ROUTE_SHEET_GAP = 10;
export const MAP_ROUTE_SHEET_BOTTOM = MAP_DOCK_TOP + MAP_ROUTE_SHEET_GAP;
export const MAP_ROUTE_SHEET_LINE_H = 44;
export const MAP_LABEL_RESERVE_GAP = 8;
export const MAP_LABEL_BOTTOM_RESERVE = MAP_ROUTE_SHEET_BOTTOM + MAP_ROUTE_SHEET_LINE_H + MAP_LABEL_RESERVE_GAP;

const measured = (value: number | null): number => (value !== null && Number.isFinite(value) && value > 0 ? value : 0);

/** The top of a band of bottom chrome, from its laid-out height and its distance from the bottom; 0 before it has a height. */
export const mapBottomChromeTop = (height: number, inset: number): number =>
  measured(height) > 0 ? roundHalfUp(height) + (Number.isFinite(inset) ? inset : 0) : 0;

export function mapTopmostBottomChromeTop(tops: readonly number[]): number | null {
  const topmost = Math.max(0, ...tops.map(measured));
  return topmost > 0 ? topmost : null;
}

/** The bottom offset of what names the selected route, in either view. */
export const mapRouteSheetBottom = (bottomChromeTop: number | null): number =>
  Math.max(MAP_ROUTE_SHEET_BOTTOM, measured(bottomChromeTop) + MAP_ROUTE_SHEET_GAP);

/** The height at the bottom in which the 3D view draws no route label. */
export const mapLabelBottomReserve = (bottomChromeTop: number | null): number =>
  mapRouteSheetBottom(bottomChromeTop) + MAP_ROUTE_SHEET_LINE_H + MAP_LABEL_RESERVE_GAP;

/** The top of the right column, measured down from the map's top edge. A high panel sends the column up. */
export const mapRightColumnTop = (mapHeight: number, bottomChromeTop: number | null, hasZoomKeys = false): number =>
  Math.max(
    0,
    Math.min(MAP_RIGHT_COLUMN_TOP_FRAC * mapHeight, mapHeight - mapLabelBottomReserve(bottomChromeTop) - mapRightColumnH(hasZoomKeys)),
  );
