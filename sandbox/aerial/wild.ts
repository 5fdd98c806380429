import { clamp } from '@/core/numbers';
import { broadM } from '../land/height';
import { massifM } from '../land/massif';
import { hills } from '../land/noise';
import { cover, light, paint, type Rgb } from './brush';

// What grows and lies where nobody farms. `east` and `south` are the rise of the ground in metres a metre.

const FIRS: Rgb = [20, 40, 26];
const BROADLEAVES: Rgb = [54, 82, 36];
const BIRCHES: Rgb = [72, 94, 48];
const DWARF_PINE: Rgb = [44, 66, 34];
const MEADOW: Rgb = [126, 132, 74];
const SCREE: Rgb = [128, 110, 96];
const ROCK: Rgb = [92, 84, 82];
const OLD_SNOW: Rgb = [226, 231, 236];
const NEW_SNOW: Rgb = [236, 241, 247];
const BARE_TREES: Rgb = [84, 88, 92];

/** Where the forest ends, on average. */
const TREE_LINE_M = 1120;

/** Patterns of trees, groves and stands at a place. Those too small for the picture are as small as it can show. */
const pattern = { crowns: 0, groves: 0, stands: 0 };

function findPattern(x: number, y: number, pxKm: number): void {
  const crownKm = Math.max(0.006, 1.1 * pxKm);
  const groveKm = Math.max(0.022, 2.2 * pxKm);
  pattern.crowns = hills(x / crownKm, y / crownKm, 42);
  pattern.groves = hills(x / groveKm, y / groveKm, 43);
  pattern.stands = 0.7 * hills(x / 0.09, y / 0.09, 45) + 0.6 * hills(x / 0.33, y / 0.33, 44) + 0.6 * hills(x / 1.4, y / 1.4, 46);
}

/** Metres above the end of the forest, which is ragged and lies higher on slopes that face the sun. */
const aboveTreesM = (heightM: number, east: number, south: number): number =>
  heightM - TREE_LINE_M + 150 * pattern.stands + 60 * pattern.groves - 80 * (east + south);

export function paintWild(x: number, y: number, heightM: number, east: number, south: number, pxKm: number): void {
  findPattern(x, y, pxKm);
  const { crowns, groves, stands } = pattern;
  const aboveM = aboveTreesM(heightM, east, south);
  paint(BROADLEAVES);
  if (aboveM < 140) {
    cover(BIRCHES, (heightM - 600 + 300 * stands) / 400);
    cover(FIRS, 0.4 + 0.8 * stands + 0.7 * groves - Math.max(0, heightM - 750) / 600);
    light(1 + 0.7 * crowns + 0.3 * groves);
  }
  if (aboveM < 0) return;

  const open = Math.min(1, aboveM / 140);
  const steep = Math.hypot(east, south);
  cover(DWARF_PINE, open);
  cover(MEADOW, open * (0.1 + 1.3 * groves + 1.4 * stands + aboveM / 1100));
  cover(SCREE, (heightM - 1520 + 330 * stands + 150 * groves + 250 * steep) / 260);
  cover(ROCK, open * (4 * (steep - 0.72) + 0.5 * groves));
  light(1 + 0.3 * crowns + 0.15 * groves + 0.2 * stands);

  // Snow lasts in the gullies, longest where the sun does not reach. From far away it covers a part of each pixel.
  const broad = broadM(x, y);
  const shelteredM = 2.6 * (broad - heightM) + 0.55 * (massifM(x, y) - broad) - 14 * (east + south);
  const snow = shelteredM - 30 + (heightM - 1500) / 50 + 16 * stands + 5 * groves;
  cover(OLD_SNOW, (open * 0.35 * snow) / (1 + 25 * pxKm));
}

/** Fields and heights are white; forests show their trees, steep faces their rock. */
export function paintWinter(x: number, y: number, heightM: number, east: number, south: number, pxKm: number, farmed: boolean): void {
  findPattern(x, y, pxKm);
  const { crowns, groves, stands } = pattern;
  paint(NEW_SNOW);
  if (farmed) return;
  const forest = clamp(-aboveTreesM(heightM, east, south) / 300, 0, 1);
  cover(BARE_TREES, forest * (0.45 + 1.1 * crowns + 0.5 * groves + 0.2 * stands));
  cover(FIRS, forest * (0.2 + 0.8 * stands + 0.8 * groves + 1.1 * crowns - heightM / 3000));
  cover(ROCK, 3 * (Math.hypot(east, south) - 0.95) + 0.6 * groves - 0.1);
}
