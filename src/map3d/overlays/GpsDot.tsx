import { useFrame } from '@react-three/fiber';
import { useEffect, useRef } from 'react';
import type { Mesh } from 'three';
import { clamp } from '@/core/numbers';
import { MAP_FIX_FRESHNESS_COLOR, type MapFixFreshness } from '@/recording/position/mapFix';
import type { MapViewFix } from '@/recording/position/useShownPosition';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import { cosmeticMotion } from '../camera/cameraState';
import { invalidateMapFrame } from '../frames/invalidation';
import { type GroundHeight, projectLonLat } from '../terrain/terrainFrame';
import { GroundRing } from './GroundRing';
import { SymbolGroup } from './SymbolGroup';

const OPACITY: Record<MapFixFreshness, number> = { live: 1, recent: 0.78, aging: 0.95 };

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

  const ball = useRef<Mesh>(null);
  useFrame(({ clock }) => {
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
      <SymbolGroup at={{ x, y: groundAt(x, z), z }}>
        <mesh ref={ball} position={[0, 60, 0]}>
          <sphereGeometry args={[40, 18, 18]} />
          <meshBasicMaterial
            color={color}
            wireframe={freshness === 'aging'}
            transparent={!isLive}
            opacity={OPACITY[freshness]}
            toneMapped={false}
          />
        </mesh>
      </SymbolGroup>
    </>
  );
}
