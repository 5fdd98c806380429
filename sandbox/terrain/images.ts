import sharp from 'sharp';
import { clamp } from '@/core/numbers';
import { ATES_COLOR } from '@/core/ratings';
import type { Ground } from './ground';
import { atesOf } from './runs';

export type Rgb = readonly [r: number, g: number, b: number];
type Post = { heightM: number; slopeDeg: number; light: number };

/** The ground without snow, lit from the north-west. */
export const reliefImage = (ground: Ground, sizePx: number): Promise<Buffer> =>
  draw(ground, sizePx, (post) => lit(summerColour(post), post.light));

/** The same ground under snow; forest and rock show through. */
export const winterImage = (ground: Ground, sizePx: number): Promise<Buffer> =>
  draw(ground, sizePx, (post) => lit(winterColour(post), post.light));

const FOREST: Rgb = [70, 92, 62];
const SHRUBS: Rgb = [124, 132, 88];
const SCREE: Rgb = [142, 134, 122];
const ROCK: Rgb = [104, 98, 94];
const SNOW: Rgb = [236, 242, 250];
const SNOWY_FOREST: Rgb = [136, 150, 156];

export function summerColour({ heightM, slopeDeg }: Post): Rgb {
  const ground = blend(blend(FOREST, SHRUBS, (heightM - 900) / 400), SCREE, (heightM - 1400) / 400);
  return blend(ground, ROCK, (slopeDeg - 38) / 10);
}

function winterColour({ heightM, slopeDeg }: Post): Rgb {
  return blend(blend(SNOWY_FOREST, SNOW, (heightM - 750) / 350), ROCK, (slopeDeg - 44) / 12);
}

export const blend = (from: Rgb, to: Rgb, share: number): Rgb => {
  const s = clamp(share, 0, 1);
  return [from[0] + (to[0] - from[0]) * s, from[1] + (to[1] - from[1]) * s, from[2] + (to[2] - from[2]) * s];
};

export const lit = ([r, g, b]: Rgb, light: number): Rgb => [r * light, g * light, b * Math.sqrt(light)];

/** Draws one pixel a post and scales the picture. */
function draw(ground: Ground, sizePx: number, colour: (post: Post) => Rgb): Promise<Buffer> {
  const pixels = Buffer.alloc(ground.posts * ground.posts * 3);
  eachPost(ground, (i, east, south) => {
    const steepness = Math.hypot(east, south);
    const light = (0.75 + 0.45 * (south + east)) / Math.sqrt(1 + steepness * steepness) + 0.25;
    const post = {
      heightM: ground.heightsM[i]!,
      slopeDeg: (Math.atan(steepness) * 180) / Math.PI,
      light: clamp(light, 0.25, 1.15),
    };
    pixels.set(
      colour(post).map((channel) => Math.min(255, channel)),
      i * 3,
    );
  });
  return sharp(pixels, { raw: { width: ground.posts, height: ground.posts, channels: 3 } })
    .resize(sizePx, sizePx, { kernel: 'cubic' })
    .jpeg({ quality: 85 })
    .toBuffer();
}

/** Normals of the ground: x east, y up, z south, each as (n + 1) / 2 of a channel. */
export function normalImage(ground: Ground): Promise<Buffer> {
  const pixels = Buffer.alloc(ground.posts * ground.posts * 3);
  eachPost(ground, (i, east, south) => {
    const length = Math.hypot(east, south, 1);
    pixels.set(
      [-east, 1, -south].map((n) => Math.round(((n / length + 1) / 2) * 255)),
      i * 3,
    );
  });
  return sharp(pixels, { raw: { width: ground.posts, height: ground.posts, channels: 3 } })
    .jpeg({ quality: 95, chromaSubsampling: '4:4:4' })
    .toBuffer();
}

/** Slopes that can reach a place lie within this distance of it. */
const RUNOUT_POSTS = 4;

/** Classes of avalanche terrain; ground without a class is transparent. */
export function atesImage(ground: Ground): Promise<Buffer> {
  const { posts } = ground;
  const slopes = new Float32Array(posts * posts);
  eachPost(ground, (i, east, south) => {
    slopes[i] = (Math.atan(Math.hypot(east, south)) * 180) / Math.PI;
  });
  const steepest = widened(widened(slopes, posts, 1), posts, posts);
  const pixels = Buffer.alloc(posts * posts * 4);
  steepest.forEach((slopeDeg, i) => {
    const ates = atesOf(slopeDeg);
    if (ates) pixels.writeUInt32BE(Number.parseInt(`${ATES_COLOR[ates].slice(1)}ff`, 16), i * 4);
  });
  return sharp(pixels, { raw: { width: posts, height: posts, channels: 4 } })
    .png({ palette: true })
    .toBuffer();
}

/** Gives every post the highest value around it along one axis. */
function widened(values: Float32Array, posts: number, stride: number): Float32Array {
  return values.map((_, i) => {
    const place = stride === 1 ? i % posts : Math.floor(i / posts);
    let highest = 0;
    for (let step = -Math.min(RUNOUT_POSTS, place); step <= Math.min(RUNOUT_POSTS, posts - 1 - place); step++) {
      highest = Math.max(highest, values[i + step * stride]!);
    }
    return highest;
  });
}

/** Visits every post with the rise to the east and to the south, in metres a metre. */
function eachPost({ posts, wm, heightsM }: Ground, visit: (i: number, east: number, south: number) => void): void {
  const spacingM = wm / (posts - 1);
  for (let row = 0; row < posts; row++) {
    const [north, south] = [Math.max(0, row - 1), Math.min(posts - 1, row + 1)];
    for (let column = 0; column < posts; column++) {
      const [west, east] = [Math.max(0, column - 1), Math.min(posts - 1, column + 1)];
      visit(
        row * posts + column,
        (heightsM[row * posts + east]! - heightsM[row * posts + west]!) / ((east - west) * spacingM),
        (heightsM[south * posts + column]! - heightsM[north * posts + column]!) / ((south - north) * spacingM),
      );
    }
  }
}
