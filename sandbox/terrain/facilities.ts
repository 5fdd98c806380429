import type { Feature, FeatureCollection, Geometry, Position } from 'geojson';
import { type Ground, heightAt, lonLatAt } from './ground';
import type { Trailhead } from './returnFiles';
import type { Run } from './runs';

type Place = readonly [x: number, z: number];
type Properties = { kind: string; name?: string; cls?: string; h?: number; hsrc?: string; diff?: string };

/** What stands around a peak: a place to park at each trailhead and, at a resort, everything that the map can draw. */
export function facilitiesOf(ground: Ground, runs: readonly Run[], heads: readonly Trailhead[], isResort: boolean): FeatureCollection {
  const draw = (shape: 'Point' | 'LineString' | 'Polygon', places: readonly Place[], properties: Properties): Feature => {
    const positions: Position[] = places.map(([x, z]) => lonLatAt(ground, x, z));
    const coordinates = shape === 'Point' ? positions[0] : shape === 'Polygon' ? [[...positions, positions[0]]] : positions;
    return { type: 'Feature', properties, geometry: { type: shape, coordinates } as Geometry };
  };
  const parking = heads.map(({ ja, x, z }) => draw('Point', [[x, z]], { kind: 'parking', name: `${ja} 駐車場` }));
  return { type: 'FeatureCollection', features: isResort ? [...parking, ...resort(ground, runs, draw)] : parking };
}

const DIFFICULTIES = ['easy', 'intermediate', 'advanced', 'expert'] as const;

/** Lifts up the lower part of each run, a piste beside each, and a village at the foot of the first. */
function resort(
  ground: Ground,
  runs: readonly Run[],
  draw: (shape: 'Point' | 'LineString' | 'Polygon', places: readonly Place[], properties: Properties) => Feature,
): Feature[] {
  const slopes = runs.flatMap(({ points }, i) => {
    const line = points.slice(Math.floor(points.length * 0.35)).map(([x, , z]): Place => [x, z]);
    const [top, foot] = [line[0]!, line.at(-1)!];
    const lift = i === 0 ? 'gondola' : 'chair_lift';
    const name = `第${i + 1}${i === 0 ? 'ゴンドラ' : 'リフト'}`;
    const pylons = [0.2, 0.4, 0.6, 0.8].map((share): Place => [foot[0] + (top[0] - foot[0]) * share, foot[1] + (top[1] - foot[1]) * share]);
    return [
      draw('LineString', line, { kind: 'piste', name: `${'ABCD'[i]}コース`, cls: 'downhill', diff: DIFFICULTIES[i % 4] }),
      draw('LineString', [foot, top], { kind: 'lift', name, cls: lift }),
      draw('Point', [foot], { kind: 'station', name: `${name} 山麓駅` }),
      draw('Point', [top], { kind: 'station', name: `${name} 山頂駅` }),
      ...pylons.map((pylon) => draw('Point', [pylon], { kind: 'pylon' })),
    ];
  });
  const [x, , z] = runs[0]!.points.at(-1)!;
  const building = (east: number, south: number, sideM: number, properties: Omit<Properties, 'kind'>): Feature => {
    const [w, n] = [x + east, z + south];
    const corners: Place[] = [
      [w, n],
      [w, n + sideM],
      [w + sideM, n + sideM],
      [w + sideM, n],
    ];
    return draw('Polygon', corners, { kind: 'building', ...properties });
  };
  const [, , hutZ] = runs[0]!.points[0]!;
  return [
    ...slopes,
    building(60, 40, 45, { name: 'スキーセンター', h: 18, hsrc: 'm' }),
    building(130, 60, 30, { name: '温泉ロッジ', h: 12, hsrc: 'l' }),
    building(60, 120, 14, {}),
    building(90, 130, 12, { h: 6 }),
    draw('Point', [[runs[0]!.points[8]![0], hutZ]], {
      kind: 'hut',
      name: `避難小屋 ${Math.round(heightAt(ground, runs[0]!.points[8]![0], hutZ))} m`,
    }),
    draw(
      'LineString',
      [
        [x - 200, z + 160],
        [x, z + 30],
        [x + 300, z + 200],
      ],
      { kind: 'road' },
    ),
    draw(
      'Polygon',
      [
        [x - 80, z + 60],
        [x - 20, z + 60],
        [x - 20, z + 110],
        [x - 80, z + 110],
      ],
      { kind: 'parking', name: '駐車場' },
    ),
  ];
}
