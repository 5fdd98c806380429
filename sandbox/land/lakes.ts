import { hills } from './noise';
import { eastKm, northKm } from './plane';

/** The large lakes: how far they reach around their middle, and how high they lie. */
const LAKES: readonly (readonly [name: string, lon: number, lat: number, reachKm: number, levelM: number])[] = [
  ['Toya', 140.85, 42.605, 4.6, 84],
  ['Shikotsu', 141.335, 42.752, 3.7, 248],
  ['Kuttara', 141.182, 42.499, 1.2, 258],
  ['Onuma', 140.68, 41.982, 2.1, 129],
  ['Utonai', 141.71, 42.7, 0.9, 3],
  ['Shumarinai', 142.19, 44.33, 2.3, 282],
  ['Saroma', 143.83, 44.12, 3.6, 1],
  ['Abashiri', 144.17, 43.97, 2, 1],
  ['Kussharo', 144.35, 43.63, 4.8, 121],
  ['Mashu', 144.53, 43.585, 2.3, 351],
  ['Akan', 144.1, 43.47, 1.9, 420],
  ['Nukabira', 143.2, 43.37, 1.6, 525],
];

const lakes = LAKES.map(([, lon, lat, reachKm, levelM]) => ({ x: eastKm(lon), y: northKm(lat), reachKm, levelM }));

/** Beyond the shore the banks rise over this share of the lake's reach. */
const BANKS = 0.35;
const FARTHEST_SHORE = 1.3;

/** How far out on a lake or its banks a place lies: 0 in the middle, 1 on the shore. Null away from all lakes. */
export function lakeAt(x: number, y: number): { out: number; levelM: number } | null {
  for (const lake of lakes) {
    const squares = (x - lake.x) ** 2 + (y - lake.y) ** 2;
    if (squares > (lake.reachKm * FARTHEST_SHORE * (1 + BANKS)) ** 2) continue;
    const bays = 0.35 * hills(x / (0.55 * lake.reachKm), y / (0.55 * lake.reachKm), 61) + 0.06 * hills(x / 0.3, y / 0.3, 62);
    return { out: Math.sqrt(squares) / (lake.reachKm * (1 + bays)), levelM: lake.levelM };
  }
  return null;
}

/** The land with the lakes laid into it. */
export function withLakeM(x: number, y: number, heightM: number): number {
  const lake = lakeAt(x, y);
  if (!lake || lake.out >= 1 + BANKS) return heightM;
  if (lake.out <= 1) return lake.levelM;
  const up = (lake.out - 1) / BANKS;
  return Math.max(lake.levelM + 0.5, lake.levelM + (heightM - lake.levelM) * up * up * (3 - 2 * up));
}
