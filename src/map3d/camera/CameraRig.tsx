import { useFrame } from '@react-three/fiber';
import { useState } from 'react';
import { Vector3 } from 'three';
import type { GroundHeight } from '../terrain/terrainFrame';
import { advanceCamera, defaultLook, placeCamera } from './advanceCamera';

/** Moves the scene's camera as the shared state says. */
export function CameraRig({ radiusM, groundAt }: { radiusM: number; groundAt: GroundHeight }) {
  const [look] = useState(() => defaultLook(radiusM));
  const [lookAt] = useState(() => new Vector3());
  useFrame(({ camera }, dtS) => {
    advanceCamera(look, radiusM, dtS, performance.now());
    placeCamera(look, radiusM, groundAt, camera.position, lookAt);
    camera.lookAt(lookAt);
    camera.updateMatrixWorld();
  });
  return null;
}
