import { useFrame } from '@react-three/fiber';
import { type ReactNode, useRef } from 'react';
import type { Group } from 'three';
import { orbit, type ScenePoint } from '../camera/cameraState';
import { symbolScale } from '../terrain/viewGeometry';

/** Signs that stand on the ground and shrink as the camera comes near. */
export function SymbolGroup({ at, children }: { at: ScenePoint; children: ReactNode }) {
  const group = useRef<Group>(null);
  useFrame(() => void group.current!.scale.setScalar(symbolScale(orbit.dist)));
  return (
    <group ref={group} position={[at.x, at.y, at.z]}>
      {children}
    </group>
  );
}
