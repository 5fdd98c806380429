import { useFrame } from '@react-three/fiber';
import { type ReactNode, useRef } from 'react';
import type { Group } from 'three';

/** Of the shell on which the sun moves, in terrain radii. */
const SUN_SHELL = 3;

/**
 * A sphere around the terrain, of radius 1 for what stands on it. It grows with the camera's distance: nothing on a sphere that
 * the camera is inside of can stand before the mountain.
 */
export function SunShell({ radiusM, children }: { radiusM: number; children: ReactNode }) {
  const shell = useRef<Group>(null);
  useFrame(({ camera }) => void shell.current!.scale.setScalar(Math.max(SUN_SHELL * radiusM, 1.1 * camera.position.length())));
  return <group ref={shell}>{children}</group>;
}
