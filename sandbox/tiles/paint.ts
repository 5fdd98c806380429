import sharp, { type Sharp } from 'sharp';
import { blend, lit, type Rgb, summerColour } from '../terrain/images';
import { type Ground, TILE_PX } from './ground';

/** Draws a tile: an opaque colour for each pixel from its height and its rise to the east and to the south. */
function draw(
  { heights, posts, metresPerPx }: Ground,
  colour: (heightM: number, east: number, south: number, pixel: number) => Rgb,
): Sharp {
  const pixels = Buffer.alloc(TILE_PX * TILE_PX * 3);
  for (let pixel = 0; pixel < TILE_PX * TILE_PX; pixel++) {
    const at = posts + 1 + Math.floor(pixel / TILE_PX) * posts + (pixel % TILE_PX);
    const east = (heights[at + 1]! - heights[at - 1]!) / (2 * metresPerPx);
    const south = (heights[at + posts]! - heights[at - posts]!) / (2 * metresPerPx);
    const [r, g, b] = colour(heights[at]!, east, south, pixel);
    pixels[3 * pixel] = r;
    pixels[3 * pixel + 1] = g;
    pixels[3 * pixel + 2] = b;
  }
  return sharp(pixels, { raw: { width: TILE_PX, height: TILE_PX, channels: 3 } });
}

/** Heights in Terrarium's form: metres above -32768, as 256 × red + green + blue / 256. */
export const elevationTile = (ground: Ground): Promise<Buffer> =>
  draw(ground, (heightM) => {
    const above = heightM + 32768;
    return [above >> 8, above & 255, Math.floor((above % 1) * 256)];
  })
    .png()
    .toBuffer();

/** How much light falls on a slope from the north-west, 45° high; 1 on flat ground. */
const lightOn = (east: number, south: number): number =>
  Math.max(0, (1 + (east + south) * Math.SQRT1_2) / Math.sqrt(1 + east * east + south * south));

export const hillshadeTile = (ground: Ground): Promise<Buffer> =>
  draw(ground, (_heightM, east, south) => {
    const light = lightOn(east, south);
    const grey = (255 * light) / (light + 0.4);
    return [grey, grey, grey];
  })
    .png()
    .toBuffer();

const SEA: Rgb = [201, 222, 236];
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
  return draw(ground, (heightM, east, south) => {
    if (heightM <= 0) return SEA;
    const land = blend(WOODS, HEIGHTS, (heightM - 700) / 500);
    const risePerPx = Math.max(0.02, Math.hypot(east, south) * ground.metresPerPx);
    const line = Math.max(0.55 * contour(heightM, risePerPx, stepM, 0.9), 0.9 * contour(heightM, risePerPx, 5 * stepM, 1.5));
    return blend(land, CONTOUR, line);
  })
    .png()
    .toBuffer();
}

const DEEP_WATER: Rgb = [34, 62, 84];

/** Tree crowns and stones: how bright each pixel of a photo is beside its neighbours. */
const GRAIN = new Float32Array(TILE_PX * TILE_PX);
for (let pixel = 0, random = 1; pixel < GRAIN.length; pixel++) {
  random = (Math.imul(random, 1664525) + 1013904223) >>> 0;
  GRAIN[pixel] = 0.92 + 0.16 * (random / 2 ** 32);
}

/** The land from the air in summer. */
export const photoTile = (ground: Ground): Promise<Buffer> =>
  draw(ground, (heightM, east, south, pixel) => {
    if (heightM <= 0) return DEEP_WATER;
    const light = GRAIN[pixel]! * (0.3 + 0.7 * Math.min(1.15, lightOn(east, south)));
    return lit(summerColour({ heightM, slopeDeg: (Math.atan(Math.hypot(east, south)) * 180) / Math.PI, light }), light);
  })
    .jpeg({ quality: 80 })
    .toBuffer();
