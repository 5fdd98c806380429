import { hills } from './noise';
import { eastKm, northKm } from './plane';
import { inlandKm, upliftM } from './regions';
import { SUMMITS } from './summits';

// The land before water has cut into it: plains, hills, and a mountain of true height at each summit.

/** The land around and between the summits. It has no edges: each would show as a line through the gullies. */
function groundM(x: number, y: number): number {
  const inland = Math.max(0, inlandKm(x, y));
  const uplands = (Math.max(0, 0.4 + hills(x / 26, y / 26, 13)) * inland) / (inland + 10);
  const range = (upliftM(x, y) / 2000) ** 2 + uplands ** 2;
  const rolling = hills(x / 3.7, y / 3.7, 11) + 0.45 * hills(x / 1.6, y / 1.6, 12);
  return 5 + (100 * inland) / (inland + 15) + 300 * range + (40 + 330 * range) * (0.6 + rolling);
}

type Mountain = { x: number; y: number; riseM: number; radiusKm: number; turnX: number; turnY: number };

/** How much wider a mountain can be along its ridges than on average. */
const LONGEST_RIDGE = 1.6;
/** Average steepness of a mountain from foot to summit, in metres a kilometre; its upper half is twice as steep. */
const STEEPNESS = 270;

const mountains: Mountain[] = SUMMITS.map(({ lon, lat, heightM }, index) => {
  const [x, y] = [eastKm(lon), northKm(lat)];
  const riseM = heightM - groundM(x, y);
  return { x, y, riseM, radiusKm: riseM / STEEPNESS, turnX: Math.cos(index * 2.4), turnY: Math.sin(index * 2.4) };
});

const CELL_KM = 8;
const cellOf = (x: number, y: number) => Math.floor(x / CELL_KM) * 1000 + Math.floor(y / CELL_KM);
const mountainsByCell = new Map<number, Mountain[]>();
for (const mountain of mountains) {
  const reach = mountain.radiusKm * LONGEST_RIDGE;
  for (let x = Math.floor((mountain.x - reach) / CELL_KM); x * CELL_KM <= mountain.x + reach; x++) {
    for (let y = Math.floor((mountain.y - reach) / CELL_KM); y * CELL_KM <= mountain.y + reach; y++) {
      const cell = x * 1000 + y;
      mountainsByCell.set(cell, [...(mountainsByCell.get(cell) ?? []), mountain]);
    }
  }
}

/** How far a mountain rises above the ground at a place: straight ridges of different length, steepest at the top. */
function riseM({ x: summitX, y: summitY, riseM, radiusKm, turnX, turnY }: Mountain, x: number, y: number): number {
  const dx = x - summitX;
  const dy = y - summitY;
  const km = Math.sqrt(dx * dx + dy * dy);
  if (km >= radiusKm * LONGEST_RIDGE) return 0;
  if (km === 0) return riseM;
  // The cosines of three and five times the bearing make three long ridges and five short ones.
  const c = (dx * turnX + dy * turnY) / km;
  const s = (dy * turnX - dx * turnY) / km;
  const three = c * (c * c - 3 * s * s);
  const five = c * (c * c * (c * c - 10 * s * s) + 5 * s * s * s * s);
  const length = 1 + 0.12 * three + 0.06 * five + 0.4 * hills(x / 1.7, y / 1.7, 21);
  const left = 1 - km / (radiusKm * length);
  return left > 0 ? riseM * left * left : 0;
}

/** How far the mountains together rise above the ground: little more than the highest does, with round valleys between. */
function togetherM(some: readonly Mountain[], x: number, y: number): number {
  let powers = 0;
  for (const mountain of some) {
    const squared = riseM(mountain, x, y) ** 2;
    powers += squared * squared;
  }
  return Math.sqrt(Math.sqrt(powers));
}

// Neighbours lift a summit a little: it gives up as much, so that its height stays true.
for (const mountain of mountains) {
  const others = mountains.filter((other) => other !== mountain);
  mountain.riseM = (mountain.riseM ** 4 - togetherM(others, mountain.x, mountain.y) ** 4) ** 0.25;
}

export const massifM = (x: number, y: number): number => groundM(x, y) + togetherM(mountainsByCell.get(cellOf(x, y)) ?? [], x, y);

/** Kilometres to the nearest summit, at most 2. */
export function fromSummitKm(x: number, y: number): number {
  let nearest = 2;
  for (const mountain of mountainsByCell.get(cellOf(x, y)) ?? []) nearest = Math.min(nearest, Math.hypot(x - mountain.x, y - mountain.y));
  return nearest;
}
