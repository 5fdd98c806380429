import { linearLight } from '@/core/colour';
import { clamp } from '@/core/numbers';
import { terrainDataIdentity } from '@/terrain/terrainIdentity';
import { type TerrainData, terrainGrid } from '@/terrain/terrainMeta';
import type { PowderTime } from '../sceneInputs';
import { sunSampleFor } from '../sky/sun';
import type { RgbaImage } from './atesColours';
import { postCount } from './terrainMesh';

// What the sun does to powder: where it has shone on a day, and what lies in the shade at an hour of it. Like all bakes these
// can pause after each row. Dates are midnights in UTC, hours are decimal hours in Japan.

/** The hours whose sun is added up. */
const SAMPLE_HOURS = [8, 9, 10, 11, 12, 13, 14, 15, 16];
/** The part of the full sun that a slope facing it gets over the day. */
const FULL_EXPOSURE = 0.6;
/** So far below the nearest ray of the sun the shade is full. */
const FULL_SHADE_M = 30;

const SHADE = [0.5, 0.585, 0.72] as const;
const SHADED = linearLight('#0e2c70');
const BETWEEN = linearLight('#e9eff6');
const BAKED = linearLight('#e25b1c');

/** Post by post: how deep in the shade, from 0 to 1, and what a slope in the sun keeps of green and blue. */
export type PowderFields = Marks & { shadowP: Float32Array };

type Marks = { heightsM: Float32Array; markG: Float32Array; markB: Float32Array; nx: number; ny: number };

/** The picture of a day or of an hour of it, to lie over the terrain. */
export function* bakePowderMask(data: TerrainData, time: PowderTime, dateMs: number, step = 2): Generator<void, RgbaImage> {
  return time === 'allday' ? yield* dayPicture(data, dateMs, step) : yield* hourPicture(yield* livePowderFields(data, time, dateMs, step));
}

function* dayPicture(data: TerrainData, dateMs: number, step: number): Generator<void, RgbaImage> {
  const { exposure, nx, ny } = yield* sunExposure(data, dateMs, step);
  const picture = new Uint8Array(4 * nx * ny).fill(255);
  for (let i = 0; i < exposure.length; i++) {
    if (i % nx === 0) yield;
    const baked = 2 * exposure[i]! - 1;
    const towards = baked < 0 ? SHADED : BAKED;
    for (let channel = 0; channel < 3; channel++) {
      const between = BETWEEN[channel]!;
      picture[4 * i + channel] = 255 * (between + (towards[channel]! - between) * Math.abs(baked)) + 0.5;
    }
  }
  return { data: picture, width: nx, height: ny };
}

function* hourPicture({ shadowP, markG, markB, nx, ny }: PowderFields): Generator<void, RgbaImage> {
  const picture = new Uint8Array(4 * nx * ny).fill(255);
  for (let i = 0; i < shadowP.length; i++) {
    if (i % nx === 0) yield;
    const depth = shadowP[i]!;
    const shade = depth * depth * (3 - 2 * depth);
    picture[4 * i] = 255 * (1 + (SHADE[0] - 1) * shade) + 0.5;
    picture[4 * i + 1] = 255 * (1 + (SHADE[1] - 1) * shade) * markG[i]! + 0.5;
    picture[4 * i + 2] = 255 * (1 + (SHADE[2] - 1) * shade) * markB[i]! + 0.5;
  }
  return { data: picture, width: nx, height: ny };
}

/** How much sun each post gets from morning to afternoon, from 0 to 1. */
function* sunExposure({ meta, heights }: TerrainData, dateMs: number, step: number) {
  const [W, H] = terrainGrid(meta);
  const [nx, ny] = [postCount(W, step), postCount(H, step)];
  const stepM = (meta.ele[1] - meta.ele[0]) / 65535;
  const riseEast = (stepM * (W - 1)) / (2 * meta.metric[0]);
  const riseSouth = (stepM * (H - 1)) / (2 * meta.metric[1]);
  const date = new Date(dateMs);
  const [lon, lat] = meta.center;
  const suns = SAMPLE_HOURS.flatMap((hour) => {
    const sun = sunSampleFor(lat, lon, date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate(), hour);
    return sun ? [sun.x, sun.y, sun.z] : [];
  });
  const directions = Float64Array.from(suns);
  const most = (FULL_EXPOSURE * directions.length) / 3 || 1;

  const exposure = new Float32Array(nx * ny);
  for (let j = 0, at = 0; j < ny; j++) {
    const row = j * step;
    const here = row * W;
    const north = Math.max(0, row - 1) * W;
    const south = Math.min(H - 1, row + 1) * W;
    for (let column = 0; column < nx * step; column += step, at++) {
      const west = column > 0 ? column - 1 : 0;
      const east = column < W - 1 ? column + 1 : column;
      const gradientE = (heights[here + east]! - heights[here + west]!) * riseEast;
      const gradientS = (heights[south + column]! - heights[north + column]!) * riseSouth;
      let sum = 0;
      for (let sun = 0; sun < directions.length; sun += 3) {
        const light = directions[sun + 1]! - gradientE * directions[sun]! - gradientS * directions[sun + 2]!;
        if (light > 0) sum += light;
      }
      const shone = sum / Math.sqrt(1 + gradientE * gradientE + gradientS * gradientS) / most;
      exposure[at] = Math.min(1, shone);
    }
    yield;
  }
  return { exposure, nx, ny };
}

/** Of the terrain and date baked last: while the user moves the clock, only the shade has to follow. */
let kept: { key: string; marks: Marks } | null = null;

export function* livePowderFields(data: TerrainData, hour: number, dateMs: number, step: number): Generator<void, PowderFields> {
  const key = `${terrainDataIdentity(data)}|${dateMs}|${step}`;
  if (kept?.key !== key) kept = { key, marks: yield* sunMarks(data, dateMs, step) };
  const { marks } = kept;
  return { ...marks, shadowP: yield* castShadow(data, marks, hour, dateMs, step) };
}

function* sunMarks(data: TerrainData, dateMs: number, step: number): Generator<void, Marks> {
  const [W] = terrainGrid(data.meta);
  const { exposure, nx, ny } = yield* sunExposure(data, dateMs, step);
  const stepM = (data.meta.ele[1] - data.meta.ele[0]) / 65535;
  const heightsM = new Float32Array(nx * ny);
  const markG = new Float32Array(nx * ny);
  const markB = new Float32Array(nx * ny);
  for (let i = 0; i < exposure.length; i++) {
    if (i % nx === 0) yield;
    heightsM[i] = data.heights[Math.floor(i / nx) * step * W + (i % nx) * step]! * stepM;
    const t = clamp((exposure[i]! - 0.55) / 0.4, 0, 1);
    const mark = t * t * (3 - 2 * t) * 0.85;
    markG[i] = 1 - 0.26 * mark;
    markB[i] = 1 - 0.44 * mark;
  }
  return { heightsM, markG, markB, nx, ny };
}

/**
 * Follows the sun's rays over the terrain, from the edge that faces it to the other. Each post passes on to the next the
 * height of the highest ray that has to clear what came before.
 */
function* castShadow({ meta }: TerrainData, { heightsM, nx, ny }: Marks, hour: number, dateMs: number, step: number) {
  const shadowP = new Float32Array(nx * ny);
  const date = new Date(dateMs);
  const sun = sunSampleFor(meta.center[1], meta.center[0], date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate(), hour);
  if (!sun) return shadowP.fill(1);

  const [W, H] = terrainGrid(meta);
  // Posts a metre towards the sun. Lines of posts are taken across the axis along which it goes faster.
  const flat = Math.hypot(sun.x, sun.z);
  const east = (sun.x * (W - 1)) / (flat * step * meta.metric[0]);
  const south = (sun.z * (H - 1)) / (flat * step * meta.metric[1]);
  const byColumns = Math.abs(east) >= Math.abs(south);
  const [speed, sideways] = byColumns ? [east, south] : [south, east];
  const [lines, length, lineStride, stride] = byColumns ? [nx, ny, 1, nx] : [ny, nx, nx, 1];
  const towards = Math.sign(speed);
  const shift = sideways / Math.abs(speed);
  const fallM = sun.y / flat / Math.abs(speed);

  const raysM = heightsM.slice();
  for (let k = 1; k < lines; k++) {
    const line = towards > 0 ? lines - 1 - k : k;
    for (let i = 0; i < length; i++) {
      const before = i + shift;
      if (before < 0 || before > length - 1) continue;
      const whole = Math.floor(before);
      const from = (line + towards) * lineStride + whole * stride;
      const beside = raysM[whole < length - 1 ? from + stride : from]!;
      const rayM = raysM[from]! + (beside - raysM[from]!) * (before - whole) - fallM;
      const post = line * lineStride + i * stride;
      const depthM = rayM - heightsM[post]!;
      if (depthM <= 0) continue;
      raysM[post] = rayM;
      shadowP[post] = depthM < FULL_SHADE_M ? depthM / FULL_SHADE_M : 1;
    }
    yield;
  }
  return shadowP;
}
