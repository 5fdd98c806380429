import { roundHalfUp } from '@/core/numbers';

/** Both close to 500 m in Hokkaido. */
const LAT_STEP_DEG = 0.0045;
const LON_STEP_DEG = 0.0062;
/** Fixes beyond this many in one cell make it no brighter. */
const MAX_TRACK_WEIGHT = 8;
const MAX_UNION_WEIGHT = 12;

/** A cell's centre and its weight. */
export type ExploredCell = [lon: number, lat: number, w: number];

export const cellId = (lat: number, lon: number): string => `${Math.floor(lat / LAT_STEP_DEG)}_${Math.floor(lon / LON_STEP_DEG)}`;

/** The centre of the cell that a place lies in. */
export const cellCentre = (lat: number, lon: number): [lon: number, lat: number] => [centre(lon, LON_STEP_DEG), centre(lat, LAT_STEP_DEG)];

/** The cells that a track's fixes fall in, in the order in which they were first met. */
export const snapCells = (fixes: readonly { lat: number; lon: number }[]): ExploredCell[] =>
  addUp(
    fixes.filter(({ lat, lon }) => Number.isFinite(lat) && Number.isFinite(lon)).map(({ lat, lon }) => [...cellCentre(lat, lon), 1]),
    MAX_TRACK_WEIGHT,
  );

/** The cells of several tracks, as `snapCells` would give them for all their fixes together. */
export const joinTrackCells = (tracks: readonly (readonly ExploredCell[])[]): ExploredCell[] => addUp(tracks.flat(), MAX_TRACK_WEIGHT);

export const unionCells = (first: readonly ExploredCell[], second: readonly ExploredCell[]): ExploredCell[] =>
  addUp([...first, ...second], MAX_UNION_WEIGHT);

/** Adds the weights of each cell up to the limit; a cell that comes only once keeps its weight. */
function addUp(cells: readonly ExploredCell[], most: number): ExploredCell[] {
  const sums = new Map<string, ExploredCell>();
  for (const [lon, lat, w] of cells) {
    const id = cellId(lat, lon);
    const sum = sums.get(id);
    if (sum) sum[2] = Math.min(most, sum[2] + (w || 1));
    else sums.set(id, [lon, lat, w || 1]);
  }
  return [...sums.values()];
}

/** Five decimals write every centre exactly, without the noise of the multiplication. */
const centre = (degrees: number, step: number): number => roundHalfUp((Math.floor(degrees / step) + 0.5) * step, 5);
