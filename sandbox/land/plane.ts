import { M_PER_DEG_LAT } from '@/core/geo';

const WEST = 138.8;
const SOUTH = 41;
export const KM_PER_DEG = M_PER_DEG_LAT / 1000;
const KM_PER_DEG_EAST = KM_PER_DEG * Math.cos((43.4 * Math.PI) / 180);

// The land is made on a flat map of kilometres east and north of its south-west corner.
export const eastKm = (lon: number): number => (lon - WEST) * KM_PER_DEG_EAST;
export const northKm = (lat: number): number => (lat - SOUTH) * KM_PER_DEG;

export const WIDTH_KM = eastKm(146.4);
export const HEIGHT_KM = northKm(46);
