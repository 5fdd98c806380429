/** Danger levels 0 to 5 for the eight aspect sectors from north clockwise; 0 is not flagged. */
export type RoseGrid = {
  readonly alpine: readonly number[];
  readonly treeline: readonly number[];
  readonly forest: readonly number[];
};

/** The aspect sectors in the order of the grid. The same names in every language. */
export const ROSE_SECTORS = ['N', 'NE', 'E', 'SE', 'S', 'SW', 'W', 'NW'] as const;

export type ElevationBand = keyof RoseGrid;

export const ROSE_BANDS: readonly ElevationBand[] = ['alpine', 'treeline', 'forest'];

const noFlags = (): number[] => Array(8).fill(0);

export const emptyRose = (): RoseGrid => ({ alpine: noFlags(), treeline: noFlags(), forest: noFlags() });

/** Whether a stored value has the shape of a rose; its levels are not looked at. */
export const isRoseGrid = (value: unknown): value is RoseGrid =>
  typeof value === 'object' && value !== null && ROSE_BANDS.every((band) => Array.isArray((value as Record<string, unknown>)[band]));

/** The elevation band of a height in metres; a height that is not a number counts as forest. */
export const bandOf = (heightM: number): ElevationBand => (heightM >= 1100 ? 'alpine' : heightM >= 700 ? 'treeline' : 'forest');

/** The sector, 0 (north) to 7 (north-west), of a direction in degrees. */
export const sectorOf = (directionDeg: number): number => ((Math.floor(directionDeg / 45 + 0.5) % 8) + 8) % 8;

export const roseHasAnyFlag = (rose: RoseGrid | null): boolean =>
  rose !== null && ROSE_BANDS.some((band) => rose[band].some((level) => level > 0));
