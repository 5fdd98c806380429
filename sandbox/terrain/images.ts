import sharp from 'sharp';
import { clamp } from '@/core/numbers';
import { ATES_COLOR } from '@/core/ratings';
import { photograph } from '../aerial/photo';
import { eastKm, northKm } from '../land/plane';
import type { Ground } from './ground';
import { atesOf } from './runs';

/** The ground from the air, without snow. */
export const reliefImage = (ground: Ground, sizePx: number): Promise<Buffer> => aerialImage(ground, sizePx, 'summer');

/** The same ground under snow. */
export const winterImage = (ground: Ground, sizePx: number): Promise<Buffer> => aerialImage(ground, sizePx, 'winter');

function aerialImage(ground: Ground, sizePx: number, season: 'summer' | 'winter'): Promise<Buffer> {
  const { posts, box, wm, heightsM } = ground;
  const [west, south, east, north] = box;
  const between = (from: number, to: number, place: (degrees: number) => number) =>
    Float64Array.from({ length: posts }, (_, i) => place(from + ((to - from) * i) / (posts - 1)));
  // The picture needs one more post all round: those at the rim stand twice.
  const around = posts + 2;
  const inside = (place: number) => clamp(place - 1, 0, posts - 1);
  const heights = Float32Array.from(
    { length: around * around },
    (_, i) => heightsM[inside(Math.floor(i / around)) * posts + inside(i % around)]!,
  );
  const picture = { heights, xs: between(west, east, eastKm), ys: between(north, south, northKm), metresPerPx: wm / (posts - 1) };
  return sharp(photograph(picture, season), { raw: { width: posts, height: posts, channels: 3 } })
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
