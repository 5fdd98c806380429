/*
 * Lays a smooth curve through the points of a run, wraps a tube around it and picks one colour for
 * its difficulty. Given a danger level and a slope and aspect for each point, it also colours the
 * rings of the tube by the risk at the matching point. `risk` tells the caller whether those
 * vertex colours are there.
 */
import { CatmullRomCurve3, Color, Float32BufferAttribute, TubeGeometry, Vector3 } from 'three';
import { RISK_COLOR, SLOPE_BANDS, segBand } from '@/core/ratings';
import type { BakedRun } from '@/core/route';
import { TUBE_RADIUS } from './viewGeometry';

const SIDES = 8;
const OTHER_DIFFICULTY = '#9fb6e0';
const DIFFICULTY_COLOUR: Record<string, string> = { green: SLOPE_BANDS[0]!.hex, red: '#ff5d4a', black: OTHER_DIFFICULTY };

export type RouteTube = { geom: TubeGeometry; color: string; risk: boolean };

/** The run as a tube on the terrain; null for one that leads nowhere. With a danger level it is coloured by the risk along it. */
export function buildRouteTube(run: BakedRun, vexag = 1.45, danger = 0, windFromDeg: number | null = null): RouteTube | null {
  const { points, difficulty = '', pSlope, pAspect } = run;
  if (points.length < 2) return null;
  const line = new CatmullRomCurve3(
    points.map(([x, y, z]) => new Vector3(x, y * vexag, z)),
    false,
    'catmullrom',
    0.5,
  );
  const segments = Math.max(16, Math.floor(points.length / 2));
  const geom = new TubeGeometry(line, segments, TUBE_RADIUS, SIDES, false);
  // hasOwn keeps a difficulty such as 'constructor' from finding an inherited member.
  const color = Object.hasOwn(DIFFICULTY_COLOUR, difficulty) ? DIFFICULTY_COLOUR[difficulty]! : OTHER_DIFFICULTY;
  const measured = pSlope?.length === points.length && pAspect?.length === points.length;
  if (danger <= 0 || !measured) return { geom, color, risk: false };

  const colours = Array.from({ length: segments + 1 }, (_, ring) => {
    // With 41 points there are 20 segments, and ring 10 takes point 20; the last ring takes the
    // last point.
    const point = Math.round((ring / segments) * (points.length - 1));
    const risk = new Color(RISK_COLOR[segBand(pSlope[point]!, pAspect[point]!, danger, windFromDeg)]).toArray();
    // TubeGeometry repeats the first vertex of a ring to close its seam, hence nine colours for
    // eight sides.
    return Array.from({ length: SIDES + 1 }, () => risk);
  });
  geom.setAttribute('color', new Float32BufferAttribute(colours.flat(2), 3));
  return { geom, color, risk: true };
}
