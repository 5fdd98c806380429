import { DoubleSide } from 'three';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import { elevationToWorldY, exaggeration } from '../terrain/terrainFrame';

/** Where the air is at 0 °C, as a veil through the mountain; nothing when that is above or below it. */
export function FreezingLevel({ meta, levelM }: { meta: TerrainMeta; levelM: number | null }) {
  const [lowestM, summitM] = meta.ele;
  if (levelM === null || levelM <= lowestM || levelM >= summitM) return null;
  return (
    <mesh position={[0, elevationToWorldY(levelM, lowestM, exaggeration(meta)), 0]} rotation={[-Math.PI / 2, 0, 0]}>
      <planeGeometry args={[...meta.metric]} />
      <meshBasicMaterial color="#7fc8ff" transparent opacity={0.13} side={DoubleSide} depthWrite={false} />
    </mesh>
  );
}
