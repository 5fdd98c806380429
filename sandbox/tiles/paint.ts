import sharp, { type Sharp } from 'sharp';
import { cover, paint, pixel, type Rgb } from '../aerial/brush';
import { photograph } from '../aerial/photo';
import { lakeAt } from '../land/lakes';
import { type Ground, TILE_PX } from './ground';

/** Draws a tile. `paintPixel` gives `pixel` its colour from the height and the rise to the east and to the south. */
function draw(
  { heights, posts, metresPerPx }: Ground,
  paintPixel: (heightM: number, east: number, south: number, column: number, row: number) => void,
): Sharp {
  const picture = Buffer.alloc(TILE_PX * TILE_PX * 3);
  let i = 0;
  for (let row = 0; row < TILE_PX; row++) {
    for (let column = 0; column < TILE_PX; column++) {
      const at = (row + 1) * posts + column + 1;
      const east = (heights[at + 1]! - heights[at - 1]!) / (2 * metresPerPx);
      const south = (heights[at + posts]! - heights[at - posts]!) / (2 * metresPerPx);
      paintPixel(heights[at]!, east, south, column, row);
      picture[i++] = pixel.r;
      picture[i++] = pixel.g;
      picture[i++] = pixel.b;
    }
  }
  return toTile(picture);
}

const toTile = (picture: Buffer): Sharp => sharp(picture, { raw: { width: TILE_PX, height: TILE_PX, channels: 3 } });

/** Heights in Terrarium's form: metres above -32768, as 256 × red + green + blue / 256. */
export const elevationTile = (ground: Ground): Promise<Buffer> =>
  draw(ground, (heightM) => {
    const above = heightM + 32768;
    pixel.r = above >> 8;
    pixel.g = above & 255;
    pixel.b = Math.floor((above % 1) * 256);
  })
    .png()
    .toBuffer();

/** How much light falls on a slope from the north-west, 45° high; 1 on flat ground. */
const lightOn = (east: number, south: number): number =>
  Math.max(0, (1 + (east + south) * Math.SQRT1_2) / Math.sqrt(1 + east * east + south * south));

export const hillshadeTile = (ground: Ground): Promise<Buffer> =>
  draw(ground, (_heightM, east, south) => {
    const light = lightOn(east, south);
    const grey = (255 * light) / (light + 1);
    pixel.r = grey;
    pixel.g = grey;
    pixel.b = grey;
  })
    .png()
    .toBuffer();

const WATER: Rgb = [201, 222, 236];
const WOODS: Rgb = [232, 238, 222];
const HEIGHTS: Rgb = [250, 248, 243];
const CONTOUR: Rgb = [186, 150, 112];

/** Contours stand this far apart in height, so that a slope of 30° keeps four pixels between them. */
const contourStepM = (metresPerPx: number): number => [10, 20, 50, 100, 200].find((step) => step > 2.3 * metresPerPx) ?? 500;

/** The light topographic map: woods and open heights, contours, every fifth one strong. */
export function paleTile(ground: Ground): Promise<Buffer> {
  const stepM = contourStepM(ground.metresPerPx);
  const contour = (heightM: number, risePerPx: number, apartM: number, widthPx: number): number => {
    const off = Math.abs(heightM / apartM - Math.round(heightM / apartM)) * apartM;
    return Math.max(0, Math.min(1, widthPx / 2 + 0.5 - off / risePerPx));
  };
  return draw(ground, (heightM, east, south, column, row) => {
    const lake = lakeAt(ground.xs[column]!, ground.ys[row]!);
    if (heightM <= 0 || (lake && lake.out <= 1)) return paint(WATER);
    paint(WOODS);
    cover(HEIGHTS, (heightM - 700) / 500);
    const risePerPx = Math.max(0.02, Math.hypot(east, south) * ground.metresPerPx);
    cover(CONTOUR, Math.max(0.55 * contour(heightM, risePerPx, stepM, 0.9), 0.9 * contour(heightM, risePerPx, 5 * stepM, 1.5)));
  })
    .png()
    .toBuffer();
}

/** The land from the air. */
export const photoTile = (ground: Ground): Promise<Buffer> => toTile(photograph(ground)).jpeg({ quality: 80 }).toBuffer();
