import { massifM } from '../land/massif';
import { bitsOf, hills } from '../land/noise';
import { eastKm, northKm } from '../land/plane';
import { cover, light, paint, type Rgb } from './brush';

/** Where people live and farm: a place and how far the fields reach around it, and the town in its middle, in kilometres. */
const PLAINS: readonly (readonly [name: string, lon: number, lat: number, fieldsKm: number, townKm: number])[] = [
  ['Sapporo', 141.35, 43.07, 16, 9],
  ['Iwamizawa', 141.77, 43.2, 22, 2.4],
  ['Takikawa', 141.91, 43.56, 18, 2],
  ['Chitose', 141.65, 42.85, 14, 2.6],
  ['Tomakomai', 141.6, 42.64, 8, 3],
  ['Otaru', 141.0, 43.19, 4, 2],
  ['Yoichi', 140.78, 43.18, 7, 1.2],
  ['Kutchan', 140.757, 42.902, 9, 1.3],
  ['Niseko', 140.69, 42.81, 7, 0.6],
  ['Makkari', 140.805, 42.77, 7, 0.4],
  ['Kyogoku', 140.885, 42.857, 7, 0.6],
  ['Rusutsu', 140.87, 42.735, 6, 0.5],
  ['Toya', 140.8, 42.66, 7, 0.4],
  ['Date', 140.86, 42.47, 7, 1.4],
  ['Hakodate', 140.73, 41.8, 9, 3.4],
  ['Yakumo', 140.27, 42.25, 9, 1],
  ['Asahikawa', 142.37, 43.77, 20, 5],
  ['Higashikawa', 142.51, 43.7, 10, 0.8],
  ['Biei', 142.47, 43.59, 12, 0.9],
  ['Kamifurano', 142.47, 43.455, 9, 0.8],
  ['Furano', 142.38, 43.34, 11, 1.3],
  ['Nayoro', 142.46, 44.35, 15, 1.5],
  ['Obihiro', 143.2, 42.92, 34, 4],
  ['Kitami', 143.9, 43.8, 17, 2.4],
  ['Abashiri', 144.27, 43.98, 16, 1.6],
  ['Shari', 144.66, 43.9, 13, 0.8],
  ['Nakashibetsu', 144.97, 43.55, 26, 1.4],
  ['Kushiro', 144.38, 43.0, 9, 3],
  ['Hidaka', 142.4, 42.4, 11, 0.6],
  ['Teshio', 141.78, 44.88, 15, 0.6],
  ['Wakkanai', 141.75, 45.3, 12, 1.6],
  ['Monbetsu', 143.3, 44.3, 13, 1.2],
  ['Rishirifuji', 141.23, 45.24, 1.6, 0.5],
];

const plains = PLAINS.map(([, lon, lat, fieldsKm, townKm]) => ({ x: eastKm(lon), y: northKm(lat), fieldsKm, townKm }));

const CROPS: readonly Rgb[] = [
  [112, 138, 62],
  [92, 122, 52],
  [130, 152, 78],
  [110, 134, 80],
  [158, 160, 92],
  [188, 174, 112],
  [138, 118, 90],
  [78, 106, 48],
];
const AVERAGE_CROP: Rgb = [120, 134, 72];
const TREES: Rgb = [34, 52, 34];
const ROAD: Rgb = [150, 148, 142];
const TRACK: Rgb = [140, 130, 104];
const WATER: Rgb = [36, 62, 74];
const GRAVEL: Rgb = [156, 150, 136];
const ROOFS: readonly Rgb[] = [
  [144, 144, 142],
  [170, 170, 168],
  [124, 76, 64],
  [92, 106, 122],
  [116, 116, 114],
  [104, 112, 96],
  [180, 176, 168],
  [88, 92, 96],
];
const AVERAGE_TOWN: Rgb = [122, 122, 116];

/** The settlers laid their roads out in squares of this size, a little askew. */
const SQUARE_KM = 0.545;
const TURN_X = Math.cos(0.22);
const TURN_Y = Math.sin(0.22);

/** How much of a strip of this half width a pixel holds that lies so far from its middle. */
const strip = (halfKm: number, fromMiddleKm: number, pxKm: number): number =>
  Math.max(0, Math.min(1, (halfKm + pxKm / 2 - fromMiddleKm) / pxKm, (2 * halfKm) / pxKm));

type Use = 'wild' | 'field' | 'town';

/** The land that people use, for one picture. */
export function createFarmland(pxKm: number) {
  const uses = new Map<number, Use>();
  // From far away single fields would melt together; fewer and larger ones keep the look of a patchwork.
  let squareKm = SQUARE_KM;
  while (squareKm < 4 * pxKm) squareKm *= 2;
  const showsRoads = squareKm === SQUARE_KM;

  function useOf(u: number, v: number): Use {
    const x = (u * TURN_X - v * TURN_Y) * squareKm;
    const y = (u * TURN_Y + v * TURN_X) * squareKm;
    let settled = 0;
    let town = 0;
    for (const plain of plains) {
      const squares = (x - plain.x) ** 2 + (y - plain.y) ** 2;
      const reach = plain.fieldsKm * plain.fieldsKm;
      if (squares > 3 * reach) continue;
      settled = Math.max(settled, 1 - squares / reach / 2);
      town = Math.max(town, 1 - squares / plain.townKm ** 2);
    }
    if (settled <= 0) return 'wild';
    const far = 1.1 * hills(x / 9, y / 9, 50) + 0.6 * hills(x / 3.1, y / 3.1, 51);
    const near = 0.6 * hills(x / 0.8, y / 0.8, 56);
    if (settled + far + near < 0.46) return 'wild';
    const hereM = massifM(x, y);
    const reachKm = Math.max(0.2, squareKm / 2);
    const rise = Math.hypot(massifM(x + reachKm, y) - hereM, massifM(x, y + reachKm) - hereM) / (1000 * reachKm);
    if (hereM > 520 || rise > 0.1) return 'wild';
    return town > 0 && town + 0.5 * far + near > 0.3 ? 'town' : 'field';
  }

  /** Paints a place if people use it, and says whether they do. Steep banks are left to the trees. */
  return function paintFarmland(x: number, y: number, steep: number): boolean {
    const u = (x * TURN_X + y * TURN_Y) / squareKm;
    const v = (y * TURN_X - x * TURN_Y) / squareKm;
    const squareU = Math.floor(u);
    const squareV = Math.floor(v);
    const bits = bitsOf(squareU, squareV, 52);
    const across = 1 + (bits & 3);
    const along = 1 + ((bits >>> 2) & 1);
    const plotU = squareU * 4 + Math.floor((u - squareU) * across);
    const plotV = squareV * 2 + Math.floor((v - squareV) * along);
    const plot = plotU * 100_000 + plotV;
    let use = uses.get(plot);
    if (use === undefined) {
      use = useOf(squareU + ((plotU & 3) + 0.5) / across, squareV + ((plotV & 1) + 0.5) / along);
      uses.set(plot, use);
    }
    if (use === 'wild' || steep > 0.16) return false;

    if (use === 'town') paintTown(u * squareKm, v * squareKm, pxKm);
    else paintField(bitsOf(plotU, plotV, 53), u, v);
    paintRiver(x, y, pxKm);
    return true;
  };

  function paintField(plot: number, u: number, v: number): void {
    paint(CROPS[plot & 7]!);
    cover(AVERAGE_CROP, 0.3 + 0.5 * (1 - SQUARE_KM / squareKm));
    // Rows run along the field or across it.
    const row = ((plot & 8 ? u : v) * squareKm) / 0.011;
    if (pxKm < 0.004) light(1 + 0.05 * Math.sin(2 * Math.PI * row));
    light(1 + 0.12 * hills((u * squareKm) / 0.07, (v * squareKm) / 0.07, 57));
    if (!showsRoads) return;
    paintRoad(Math.round(u), (u - Math.round(u)) * squareKm);
    paintRoad(Math.round(v), (v - Math.round(v)) * squareKm);
  }

  /** Every other line is paved; along some, a row of trees keeps the wind off. */
  function paintRoad(line: number, besideKm: number): void {
    if (Math.abs(besideKm) > 0.05) return;
    if (line % 3 === 0) cover(TREES, strip(0.009, Math.abs(besideKm - 0.018), pxKm));
    if (line % 2 === 0) cover(ROAD, strip(0.004, Math.abs(besideKm), pxKm));
    else cover(TRACK, 0.7 * strip(0.002, Math.abs(besideKm), pxKm));
  }
}

/** Houses in rows between streets. */
function paintTown(u: number, v: number, pxKm: number): void {
  const lotKm = 0.022;
  const across = u / lotKm;
  const along = v / lotKm;
  const lot = bitsOf(Math.floor(across), Math.floor(along), 58);
  // Now and then a park.
  if (hills(u / 0.11, v / 0.11, 59) > 0.33) paint(lot & 1 ? TREES : AVERAGE_CROP);
  else paint(ROOFS[lot & 7]!);
  const edge = Math.max(Math.abs(across - Math.floor(across) - 0.5), Math.abs(along - Math.floor(along) - 0.5));
  if (pxKm < 0.008) cover(lot & 8 ? TREES : AVERAGE_CROP, (edge - 0.3) * 12);
  const street = Math.abs(v / 0.088 - Math.round(v / 0.088)) * 0.088;
  cover(ROAD, strip(0.004, street, pxKm));
  cover(AVERAGE_TOWN, Math.min(0.75, pxKm / 0.03));
}

/** Rivers wind from south to north, some kilometres apart. */
function paintRiver(x: number, y: number, pxKm: number): void {
  const apartKm = 11;
  const bends = x / apartKm + 0.42 * hills(x / 9, y / 9, 54) + 0.07 * hills(x / 1.5, y / 1.5, 55);
  const fromMiddleKm = Math.abs(bends - Math.round(bends)) * apartKm;
  if (fromMiddleKm > 0.2) return;
  cover(TREES, strip(0.085 + 0.05 * hills(x / 0.2, y / 0.2, 60), fromMiddleKm, pxKm));
  cover(GRAVEL, strip(0.036, fromMiddleKm, pxKm));
  cover(WATER, strip(0.026, fromMiddleKm, pxKm));
}
