import { useMemo } from 'react';
import { BackSide, Color } from 'three';
import { clamp } from '@/core/numbers';
import { SKY_BELOW, SKY_HORIZON, SKY_MID, SKY_ZENITH } from './air';
import { shownSun } from './dawn';

/** The light around the sun, when it is low and when it is high. Converted to linear light twice, like the winter sky. */
const HALO_LOW = new Color('#ff6a1e').convertSRGBToLinear();
const HALO_HIGH = new Color('#ffe6b0').convertSRGBToLinear();

const VERTEX = `
varying vec3 vTowards;
void main() {
  vTowards = position;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}`;

const FRAGMENT = `
#include <common>
#include <dithering_pars_fragment>
uniform vec3 uZenith;
uniform vec3 uMid;
uniform vec3 uHorizon;
uniform vec3 uBelow;
uniform vec3 uSun;
uniform vec3 uHalo;
varying vec3 vTowards;
void main() {
  vec3 towards = normalize(vTowards);
  float height = towards.y;
  vec3 sky = height < 0.0
    ? mix(uHorizon, uBelow, -height)
    : mix(mix(uHorizon, uMid, min(1.0, height / 0.35)), uZenith, max(0.0, (height - 0.35) / 0.65));
  float cosine = max(0.0, dot(towards, uSun));
  float glow = 0.35 * (pow(cosine, 8.0) + pow(cosine, 32.0)) * smoothstep(-0.15, 0.1, uSun.y);
  gl_FragColor = vec4(sky + uHalo * glow, 1.0);
  #ifdef TONE_MAPPING
  // The ground is exposed for its snow or its forest; that would bleach the sky.
  gl_FragColor.rgb *= 1.4 / toneMappingExposure;
  #endif
  #include <tonemapping_fragment>
  #include <colorspace_fragment>
  #include <dithering_fragment>
}`;

type SkyDomeProps = {
  radiusM: number;
  cloud: number;
  /** Height of the sun, 0 to 1. */
  up: number;
  /** The pale sky of a photograph. */
  summer: boolean;
};

/** The sky behind everything. Its colours and the sun are the shared ones, so that it follows them without being told. */
export function SkyDome({ radiusM, cloud, up, summer }: SkyDomeProps) {
  const uniforms = useMemo(() => {
    const strength = (summer ? 0.14 : 1 - 0.5 * up) * (1 - 0.7 * clamp(cloud, 0, 1));
    const halo = HALO_LOW.clone().lerp(HALO_HIGH, up).multiplyScalar(strength);
    return { ...SKY, uHalo: { value: halo } };
  }, [cloud, up, summer]);
  return (
    <mesh scale={7 * radiusM} renderOrder={-2} frustumCulled={false}>
      <sphereGeometry args={[1, 32, 15]} />
      <shaderMaterial
        vertexShader={VERTEX}
        fragmentShader={FRAGMENT}
        uniforms={uniforms}
        side={BackSide}
        depthWrite={false}
        toneMapped={!summer}
        dithering
      />
    </mesh>
  );
}

const SKY = {
  uZenith: { value: SKY_ZENITH },
  uMid: { value: SKY_MID },
  uHorizon: { value: SKY_HORIZON },
  uBelow: { value: SKY_BELOW },
  uSun: { value: shownSun },
};
