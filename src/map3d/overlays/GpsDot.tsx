import { useFrame } from '@react-three/fiber';
import { useEffect, useRef } from 'react';
import { BackSide, type Group, type Mesh } from 'three';
import { clamp } from '@/core/numbers';
import { MAP_FIX_EDGE_COLOR, MAP_FIX_FRESHNESS_COLOR, type MapFixFreshness } from '@/recording/position/mapFix';
import type { MapViewFix } from '@/recording/position/useShownPosition';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import { cosmeticMotion } from '../camera/cameraState';
import { invalidateMapFrame } from '../frames/invalidation';
import { type GroundHeight, projectLonLat } from '../terrain/terrainFrame';
import { GroundRing } from './GroundRing';

/** In dp, at any distance. The ball swells by a quarter as it breathes, and still needs an edge to be seen on snow. */
const BALL = { radius: 8, edge: 4, height: 14 };

type GpsDotProps = { meta: TerrainMeta; groundAt: GroundHeight; fix: MapViewFix; freshness: MapFixFreshness };

/** The user's position. It breathes while it is live and the picture may move. */
export function GpsDot({ meta, groundAt, fix, freshness }: GpsDotProps) {
  const { x, z, u, v } = projectLonLat(fix.lon, fix.lat, meta);
  const isOnTerrain = Math.min(u, v) >= 0 && Math.max(u, v) <= 1;
  const isLive = freshness === 'live';
  useEffect(() => {
    cosmeticMotion.gpsPulse = isOnTerrain && isLive;
    invalidateMapFrame({ resumeCosmetics: isOnTerrain });
    return () => {
      cosmeticMotion.gpsPulse = false;
      invalidateMapFrame();
    };
  }, [isOnTerrain, isLive]);

  const puck = useRef<Group>(null);
  const ball = useRef<Mesh>(null);
  useFrame(({ camera, size, clock }) => {
    if (!puck.current) return;
    const awayM = camera.position.distanceTo(puck.current.position);
    puck.current.scale.setScalar((2 * awayM) / (camera.projectionMatrix.elements[5]! * size.height));
    if (isLive && cosmeticMotion.active) ball.current?.scale.setScalar(1 + 0.25 * Math.sin(3 * clock.elapsedTime));
  });
  if (!isOnTerrain) return null;

  const color = MAP_FIX_FRESHNESS_COLOR[freshness];
  const ringM = clamp(fix.acc, 12, 160);
  return (
    <>
      <GroundRing
        x={x}
        z={z}
        innerM={0.88 * ringM}
        outerM={ringM}
        liftM={5}
        groundAt={groundAt}
        color={color}
        opacity={isLive ? 0.3 : 0.18}
      />
      <group ref={puck} position={[x, groundAt(x, z), z]}>
        <mesh position={[0, BALL.height, 0]}>
          <sphereGeometry args={[BALL.radius + BALL.edge, 18, 18]} />
          <meshBasicMaterial color={MAP_FIX_EDGE_COLOR[freshness]} side={BackSide} toneMapped={false} />
        </mesh>
        <mesh ref={ball} position={[0, BALL.height, 0]}>
          <sphereGeometry args={[BALL.radius, 18, 18]} />
          <meshBasicMaterial color={color} wireframe={freshness === 'aging'} toneMapped={false} />
        </mesh>
      </group>
    </>
  );
}
