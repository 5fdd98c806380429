import { useEffect, useMemo } from 'react';
import { BufferGeometry, DoubleSide, Float32BufferAttribute } from 'three';
import type { GroundHeight } from '../terrain/terrainFrame';

const SEGMENTS = 96;

type GroundRingProps = {
  x: number;
  z: number;
  innerM: number;
  outerM: number;
  /** Above the ground. */
  liftM: number;
  groundAt: GroundHeight;
  color: string;
  opacity: number;
};

/** A band around a place that follows the ground: a flat one would be inside the mountain for the most part. */
export function GroundRing({ x, z, innerM, outerM, liftM, groundAt, color, opacity }: GroundRingProps) {
  const geometry = useMemo(() => {
    const corners: number[] = [];
    const triangles: number[] = [];
    for (let i = 0; i <= SEGMENTS; i++) {
      const angle = (i / SEGMENTS) * 2 * Math.PI;
      for (const radiusM of [innerM, outerM]) {
        const [atX, atZ] = [x + Math.cos(angle) * radiusM, z + Math.sin(angle) * radiusM];
        corners.push(atX, groundAt(atX, atZ) + liftM, atZ);
      }
      const inner = 2 * i;
      if (i < SEGMENTS) triangles.push(inner, inner + 1, inner + 2, inner + 2, inner + 1, inner + 3);
    }
    const band = new BufferGeometry().setAttribute('position', new Float32BufferAttribute(corners, 3));
    return band.setIndex(triangles);
  }, [x, z, innerM, outerM, liftM, groundAt]);
  useEffect(() => () => geometry.dispose(), [geometry]);
  return (
    <mesh geometry={geometry}>
      <meshBasicMaterial color={color} transparent opacity={opacity} side={DoubleSide} depthWrite={false} />
    </mesh>
  );
}
