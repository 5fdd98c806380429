import type { AtesClass } from '@/core/ratings';
import { sectorOf } from '@/core/rose';
import { bearingDeg, fallAt, type Ground, heightAt, isOn } from './ground';

/** One entry of features.json. Points are metres: east, above the lowest ground, south. */
export type Run = {
  name: string;
  length: number;
  vertical: number;
  maxSlope: number;
  medSlope: number;
  aspect: string;
  ates: AtesClass;
  difficulty: string;
  points: [x: number, y: number, z: number][];
  pSlope: number[];
  pAspect: number[];
};

const SECTORS = [
  { label: 'N', ja: '北', en: 'North' },
  { label: 'NE', ja: '北東', en: 'North-east' },
  { label: 'E', ja: '東', en: 'East' },
  { label: 'SE', ja: '南東', en: 'South-east' },
  { label: 'S', ja: '南', en: 'South' },
  { label: 'SW', ja: '南西', en: 'South-west' },
  { label: 'W', ja: '西', en: 'West' },
  { label: 'NW', ja: '北西', en: 'North-west' },
] as const;

export const sectorAt = (degrees: number): (typeof SECTORS)[number] => SECTORS[sectorOf(degrees)]!;

const STEP_M = 20;
/** Skiers follow the shape of the slope, not every hollow. */
const EYE_M = 90;
const MOST_RUNS = 4;

/** The longest runs down from the summit, one in each direction of the compass at most. */
export function runsFrom(ground: Ground): Run[] {
  const bySector = new Map<string, Run>();
  for (let bearing = 0; bearing < 360; bearing += 15) {
    const run = describe(ground, fallLine(ground, bearing));
    const other = bySector.get(run.aspect);
    if (run.vertical >= 250 && run.vertical > (other?.vertical ?? 0)) bySector.set(run.aspect, run);
  }
  return [...bySector.values()].sort((a, b) => b.vertical - a.vertical).slice(0, MOST_RUNS);
}

function fallLine(ground: Ground, bearing: number): [x: number, z: number][] {
  const towards = (bearing * Math.PI) / 180;
  let [dx, dz] = [Math.sin(towards), -Math.cos(towards)];
  let [x, z] = [60 * dx, 60 * dz];
  const line: [number, number][] = [[x, z]];
  for (let flat = 0; flat < 8 && line.length < 260; ) {
    const fall = fallAt(ground, x, z, EYE_M);
    const [turnedX, turnedZ] = [dx + 0.5 * fall.x, dz + 0.5 * fall.z];
    const length = Math.hypot(turnedX, turnedZ) || 1;
    [dx, dz] = [turnedX / length, turnedZ / length];
    const next = [x + dx * STEP_M, z + dz * STEP_M] as const;
    if (!isOn(ground, ...next, 300)) break;
    flat = heightAt(ground, x, z) - heightAt(ground, ...next) < 0.1 * STEP_M ? flat + 1 : 0;
    [x, z] = next;
    line.push([x, z]);
  }
  return line;
}

function describe(ground: Ground, line: readonly (readonly [number, number])[]): Run {
  const heights = line.map(([x, z]) => heightAt(ground, x, z));
  const falls = line.map(([x, z]) => fallAt(ground, x, z, 40));
  const slopes = falls.map(({ slopeDeg }) => tenths(slopeDeg));
  const steepest = Math.max(...slopes);
  const [first, last] = [line[0]!, line.at(-1)!];
  const sector = sectorAt(bearingDeg(last[0] - first[0], last[1] - first[1]));
  return {
    name: `${sector.ja}斜面 ${sector.en} face`,
    length: (line.length - 1) * STEP_M,
    vertical: Math.round(heights[0]! - heights.at(-1)!),
    maxSlope: steepest,
    medSlope: [...slopes].sort((a, b) => a - b)[slopes.length >> 1]!,
    aspect: sector.label,
    ates: atesOf(steepest) ?? 'simple',
    difficulty: steepest < 27 ? 'green' : steepest < 38 ? 'red' : 'black',
    points: line.map(([x, z], i) => [tenths(x), tenths(heights[i]! - ground.lowestM), tenths(z)]),
    pSlope: slopes,
    pAspect: falls.map(({ aspectDeg }) => Math.round(aspectDeg)),
  };
}

const tenths = (value: number): number => Math.round(value * 10) / 10;

/** Class of avalanche terrain below and above a slope; null on ground that is out of reach of avalanches. */
export const atesOf = (steepestDeg: number): AtesClass | null =>
  steepestDeg >= 45 ? 'extreme' : steepestDeg >= 36 ? 'complex' : steepestDeg >= 28 ? 'challenging' : steepestDeg >= 18 ? 'simple' : null;

/** What real publications get wrong: two runs of one name, one without points, one over holes in the elevation data. */
export function flawedRuns([first, second, ...others]: readonly Run[]): Run[] {
  const holed = { ...second!, name: '欠測ルート Gap run', maxSlope: 71.4, points: second!.points.map(withHole) };
  return [first!, { ...second!, name: first!.name }, { ...first!, name: '点なしルート Lost run', points: [] }, holed, ...others];
}

/** Every twentieth point fell to the bottom, and the next one lies close to it. */
function withHole([x, y, z]: Run['points'][number], i: number, points: Run['points']): Run['points'][number] {
  if (i % 20 !== 10) return [x, y, z];
  const before = points[i - 1]!;
  return [tenths((x + before[0]) / 2), Math.max(0, y - 400), tenths((z + before[2]) / 2)];
}
