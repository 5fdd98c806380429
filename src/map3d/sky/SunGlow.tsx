import { useFrame } from '@react-three/fiber';
import { useEffect, useRef, useState } from 'react';
import { AdditiveBlending, type Color, type Group } from 'three';
import { clamp } from '@/core/numbers';
import type { Shader } from '../shaders/patch';
import { shownSun } from './dawn';
import { makeSunGlowTexture } from './glowTexture';

/** Size as a part of the shell's radius. */
const HALO = { size: 1, opacity: 0.12 };
const GLOW = { size: 0.6, opacity: 0.55 };
const DISC = { size: 0.157, opacity: 1 };

/** The sun in the sky, on the `SunShell`. It stands wherever the light comes from. */
export function SunGlow({ cloud, tint }: { cloud: number; tint: Color }) {
  const [texture] = useState(makeSunGlowTexture);
  useEffect(() => () => texture.dispose(), [texture]);
  const group = useRef<Group>(null);
  useFrame(() => void group.current!.position.copy(shownSun));
  const throughCloud = 1 - 0.75 * clamp(cloud / 0.85, 0, 1);
  return (
    <group ref={group}>
      {[HALO, GLOW, DISC].map((part) => (
        <sprite key={part.size} scale={part.size}>
          <spriteMaterial
            map={texture}
            color={part === DISC ? tint : '#ffffff'}
            opacity={part.opacity * throughCloud}
            blending={AdditiveBlending}
            depthWrite={false}
            toneMapped={false}
            fog={false}
            onBeforeCompile={behindEverything}
          />
        </sprite>
      ))}
    </group>
  );
}

/** The glow is so wide that its edge would reach before the terrain's. */
function behindEverything(shader: Shader): void {
  shader.vertexShader = shader.vertexShader.replace(
    '#include <logdepthbuf_vertex>',
    '#include <logdepthbuf_vertex>\ngl_Position.z = 0.99999 * gl_Position.w;',
  );
}
