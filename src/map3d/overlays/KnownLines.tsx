import { useEffect, useMemo } from 'react';
import { BufferGeometry, Float32BufferAttribute } from 'three';
import { pisteLines, type ResortOsm } from '@/core/areas/places';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import { type GroundHeight, projectLonLat } from '../terrain/terrainFrame';

const LIFT_M = 12;
/** Of the terrain's size, beyond its edges. */
const MARGIN = 0.05;

export const isNearTerrain = ({ u, v }: { u: number; v: number }): boolean => Math.min(u, v, 1 - u, 1 - v) >= -MARGIN;

/** The ski area's runs as faint lines on the ground. */
export function KnownLines({ meta, groundAt, osm }: { meta: TerrainMeta; groundAt: GroundHeight; osm: ResortOsm | null }) {
  const segments = useMemo(() => pisteSegments(meta, groundAt, osm), [meta, groundAt, osm]);
  const geometry = useMemo(() => {
    if (segments.length === 0) return null;
    return new BufferGeometry().setAttribute('position', new Float32BufferAttribute(segments, 3));
  }, [segments]);
  useEffect(() => () => geometry?.dispose(), [geometry]);
  return (
    geometry && (
      <lineSegments geometry={geometry}>
        <lineBasicMaterial color="#cfe0ee" transparent opacity={0.32} depthWrite={false} />
      </lineSegments>
    )
  );
}

/** Both ends of every piece, one after the other. A run that leaves the terrain has a gap there. */
export function pisteSegments(meta: TerrainMeta, groundAt: GroundHeight, osm: ResortOsm | null): number[] {
  return pisteLines(osm).flatMap(({ pts }) => {
    const line = pts.map(([lon, lat]) => {
      const at = projectLonLat(lon!, lat!, meta);
      return isNearTerrain(at) ? [at.x, groundAt(at.x, at.z) + LIFT_M, at.z] : null;
    });
    return line.slice(1).flatMap((to, i) => (to && line[i] ? [...line[i], ...to] : []));
  });
}
