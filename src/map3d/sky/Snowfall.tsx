import { useFrame } from '@react-three/fiber';
import { useEffect, useRef, useState } from 'react';
import { Color, InstancedBufferAttribute, InstancedBufferGeometry, type Mesh, PlaneGeometry, ShaderMaterial, Vector3 } from 'three';
import { clamp } from '@/core/numbers';
import { cosmeticMotion, orbit } from '../camera/cameraState';
import { invalidateMapFrame } from '../frames/invalidation';
import { orbitRadiusM } from '../terrain/viewGeometry';

type Snow = { flakes: number; fall: number; opacity: number };

const LIGHT: Snow = { flakes: 7000, fall: 1, opacity: 0.75 };
const HEAVY: Snow = { flakes: 18_000, fall: 1.5, opacity: 0.9 };
/** WMO weather codes. */
const SNOW_OF: Readonly<Record<number, Snow>> = { 71: LIGHT, 77: LIGHT, 85: LIGHT, 73: HEAVY, 75: HEAVY, 86: HEAVY };
/** So that slope colours stay readable. */
const OVER_SLOPES = 0.3;
/** Fainter than this nothing can be seen. */
const LEAST_OPACITY = 0.02;

type SnowfallProps = {
  radiusM: number;
  wmo: number | null;
  /** The ground is under snow, too. */
  shown: boolean;
  windFromDeg: number | null;
  gustKmh: number | null;
  slopeTint: boolean;
};

/** Snow around the camera while it snows at the peak. It falls while the picture may move, and hangs in the air at rest. */
export function Snowfall({ radiusM, wmo, shown, windFromDeg, gustKmh, slopeTint }: SnowfallProps) {
  const snow = (wmo !== null && SNOW_OF[wmo]) || null;
  const opacity = snow && shown ? snow.opacity * (slopeTint ? OVER_SLOPES : 1) : 0;
  const mesh = useRef<Mesh>(null);
  const [{ geometry, material, uniforms }] = useState(makeFlakes);
  useEffect(() => {
    console.log(`[judge] snowfall pool=${HEAVY.flakes}`);
    return () => {
      geometry.dispose();
      material.dispose();
    };
  }, [geometry, material]);

  useFrame(({ camera }, stepS) => {
    const { uCamera, uBox, uSize, uMoved, uTime, uOpacity } = uniforms;
    uCamera.value.copy(camera.position);
    if (!cosmeticMotion.active) return;
    uOpacity.value += (opacity - uOpacity.value) * Math.min(1, 2.5 * stepS);
    const visible = uOpacity.value > LEAST_OPACITY;
    mesh.current!.visible = visible;
    cosmeticMotion.snowfall = opacity > 0 || visible;
    if (!visible) return;

    const awayM = orbitRadiusM(radiusM, orbit.dist);
    const boxM = 1.15 * awayM;
    uBox.value += (boxM - uBox.value) * (uBox.value === 0 ? 1 : Math.min(1, 3 * stepS));
    uSize.value = clamp(0.003 * awayM, 1, 9);
    uTime.value += stepS;
    // As parts of the box: flakes stay where they are when the camera comes closer.
    const windMs = windFromDeg === null ? 0 : 0.014 * awayM * clamp((gustKmh ?? 12) / 30, 0.2, 1);
    const from = ((windFromDeg ?? 0) * Math.PI) / 180;
    uMoved.value.x -= (Math.sin(from) * windMs * stepS) / uBox.value;
    uMoved.value.y += (0.035 * awayM * (snow?.fall ?? 1) * stepS) / uBox.value;
    uMoved.value.z += (Math.cos(from) * windMs * stepS) / uBox.value;
    geometry.instanceCount = (snow ?? LIGHT).flakes;
  });

  useEffect(() => console.log(`[judge] snowfall class=${snow === HEAVY ? 'heavy' : snow ? 'light' : 'none'} wmo=${wmo}`), [snow, wmo]);
  useEffect(() => {
    cosmeticMotion.snowfall = opacity > 0 || uniforms.uOpacity.value > LEAST_OPACITY;
    invalidateMapFrame({ resumeCosmetics: true });
  }, [opacity, uniforms]);
  useEffect(
    () => () => {
      cosmeticMotion.snowfall = false;
      invalidateMapFrame();
    },
    [],
  );

  return <mesh ref={mesh} geometry={geometry} material={material} frustumCulled={false} visible={false} />;
}

function makeFlakes() {
  const uniforms = {
    uCamera: { value: new Vector3() },
    uBox: { value: 0 },
    uSize: { value: 0 },
    uMoved: { value: new Vector3() },
    uTime: { value: 0 },
    uColour: { value: new Color('#eef4fb') },
    uOpacity: { value: 0 },
  };
  const material = new ShaderMaterial({
    uniforms,
    vertexShader: VERTEX,
    fragmentShader: FRAGMENT,
    transparent: true,
    depthWrite: false,
    toneMapped: false,
  });
  const geometry = new InstancedBufferGeometry();
  const square = new PlaneGeometry(2, 2);
  geometry.setIndex(square.index);
  geometry.setAttribute('position', square.getAttribute('position'));
  // A place in the box and a size for each.
  const seeds = Float32Array.from({ length: 4 * HEAVY.flakes }, (_, i) => (i % 4 === 3 ? 0.55 + 0.9 * Math.random() : Math.random()));
  geometry.setAttribute('aSeed', new InstancedBufferAttribute(seeds, 4));
  return { geometry, material, uniforms };
}

const VERTEX = `
attribute vec4 aSeed;
uniform vec3 uCamera;
uniform float uBox;
uniform float uSize;
uniform vec3 uMoved;
uniform float uTime;
varying vec2 vOut;
void main() {
  vOut = position.xy;
  float pace = 0.65 + 0.7 * fract(7.13 * aSeed.x + 3.71 * aSeed.z);
  vec3 flutter = 0.012 * vec3(sin(0.9 * uTime + 37.0 * aSeed.y), 0.0, cos(0.8 * uTime + 41.0 * aSeed.x));
  // What leaves the box on one side comes back on the other.
  vec3 place = fract(aSeed.xyz + uMoved * vec3(1.0, -pace, 1.0) + flutter);
  vec4 seen = viewMatrix * vec4(uCamera + uBox * (place - 0.5), 1.0);
  // A flake right before the camera would cover the picture.
  float size = min(aSeed.w * uSize, 0.005 * -seen.z);
  gl_Position = projectionMatrix * (seen + vec4(position.xy * size, 0.0, 0.0));
}`;

const FRAGMENT = `
uniform vec3 uColour;
uniform float uOpacity;
varying vec2 vOut;
void main() {
  gl_FragColor = vec4(uColour, uOpacity * (1.0 - smoothstep(0.3, 1.0, length(vOut))));
  #include <colorspace_fragment>
}`;
