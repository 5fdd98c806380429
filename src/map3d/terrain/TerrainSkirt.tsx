import { useEffect, useMemo } from 'react';
import { BufferGeometry, Color, DoubleSide, Float32BufferAttribute } from 'three';
import { type Pair, type TerrainData, terrainGrid } from '@/terrain/terrainMeta';
import { exaggeration, heightStepM } from './terrainFrame';

const LOW_SUN = new Color('#2b3340');
const HIGH_SUN = new Color('#5d6f82');
/** Of the walls' colour, at their foot. */
const FOOT_SHADE = 0.34;
/** Between the posts of the walls. */
const STEP = 4;

/** The walls and the floor that make a block of the terrain. `up` is the height of the sun, 0 to 1. */
export function TerrainSkirt({ data, up }: { data: TerrainData; up: number }) {
  const geometry = useMemo(() => skirtGeometry(data), [data]);
  useEffect(() => () => geometry.dispose(), [geometry]);
  const colour = useMemo(() => LOW_SUN.clone().lerp(HIGH_SUN, up), [up]);
  return (
    <mesh geometry={geometry} renderOrder={-1} frustumCulled={false}>
      <meshBasicMaterial color={colour} vertexColors side={DoubleSide} />
    </mesh>
  );
}

/** The posts along the edge of a grid: clockwise from the north-west corner and back to it. */
export function boundaryPosts([columns, rows]: Pair): [column: number, row: number][] {
  const [east, south] = [columns - 1, rows - 1];
  const ring: [number, number][] = [];
  for (let column = 0; column < east; column += STEP) ring.push([column, 0]);
  for (let row = 0; row < south; row += STEP) ring.push([east, row]);
  for (let column = east; column > 0; column -= STEP) ring.push([column, south]);
  for (let row = south; row > 0; row -= STEP) ring.push([0, row]);
  return [...ring, [0, 0]];
}

export function skirtGeometry({ meta, heights }: TerrainData): BufferGeometry {
  const [columns, rows] = terrainGrid(meta);
  const [widthM, depthM] = meta.metric;
  const stepM = heightStepM(meta);
  const footM = -Math.max(70, 0.16 * (meta.ele[1] - meta.ele[0])) * exaggeration(meta);
  const positions: number[] = [];
  const shades: number[] = [];
  const add = (x: number, y: number, z: number, shade: number) => {
    positions.push(x, y, z);
    shades.push(shade, shade, shade);
  };
  const foot = (u: number, v: number) => add((u - 0.5) * widthM, footM, (v - 0.5) * depthM, FOOT_SHADE);

  const ring = boundaryPosts([columns, rows]).map(([column, row]) => ({
    u: column / (columns - 1),
    v: row / (rows - 1),
    y: heights[row * columns + column]! * stepM,
  }));
  const top = ({ u, v, y }: (typeof ring)[number]) => add((u - 0.5) * widthM, y, (v - 0.5) * depthM, 1);
  ring.slice(1).forEach((b, i) => {
    const a = ring[i]!;
    top(a);
    foot(a.u, a.v);
    foot(b.u, b.v);
    top(a);
    foot(b.u, b.v);
    top(b);
  });
  for (const [u, v] of [
    [0, 0],
    [1, 1],
    [1, 0],
    [0, 0],
    [0, 1],
    [1, 1],
  ] as const) {
    foot(u, v);
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
  geometry.setAttribute('color', new Float32BufferAttribute(shades, 3));
  return geometry;
}
