import { useFrame } from '@react-three/fiber';
import { useCallback, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { Color, InstancedBufferAttribute, InstancedBufferGeometry, PlaneGeometry, ShaderMaterial } from 'three';
import type { CloudFrame } from '@/conditions/cloudFrame';
import { clamp } from '@/core/numbers';
import { shippedTexture } from '@/platform/imageTexture';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import cloudPicture from '../../../assets/cloud.png';
import { cosmeticMotion, orbit } from '../camera/cameraState';
import { invalidateMapFrame } from '../frames/invalidation';
import { drape } from '../terrain/drape';
import { elevationToWorldY, exaggeration } from '../terrain/terrainFrame';
import { ringFade, terrainRadius } from '../terrain/viewGeometry';
import { useTexture } from '../useTexture';
import { CLOUDS, cloudSlotOpacity, isDeck, type PlacedCloud, placeClouds } from './cloudSlots';

const MID_CLOUD_M = 2600;
/** Fainter than this nothing can be seen. */
const LEAST_OPACITY = 0.006;

type CloudRingProps = {
  meta: TerrainMeta;
  frame: CloudFrame;
  /** Cover of the whole sky, 0 to 1, and height of the sun, 0 to 1. */
  cloud: number;
  up: number;
  /** Wind at the peak, for a forecast that has none. */
  windFromDeg: number | null;
  gustKmh: number | null;
};

/** The forecast's clouds around the peak, over it and as a sheet above the land. They drift while the picture may move. */
export function CloudRing({ meta, frame, cloud, up, windFromDeg, gustKmh }: CloudRingProps) {
  const radiusM = terrainRadius(meta);
  const clouds = useMemo(() => placeClouds(radiusM), [radiusM]);
  const geometry = useMemo(() => cloudGeometry(clouds), [clouds]);
  useEffect(() => () => geometry.dispose(), [geometry]);
  const [material] = useState(cloudMaterial);
  useEffect(() => () => material.dispose(), [material]);
  const { texture } = useTexture(useCallback(async () => drape(await shippedTexture(cloudPicture)), []));
  useLayoutEffect(() => {
    material.uniforms.uPicture!.value = texture;
    material.uniforms.uTint!.value = tintOf(cloud, up);
  }, [material, texture, cloud, up]);

  const wanted = useMemo(() => clouds.map((slot) => cloudSlotOpacity(slot, frame)), [clouds, frame]);
  const heights = useMemo(() => floatingHeights(meta, frame), [meta, frame]);
  const turn = turningRadS(frame.windFromDeg ?? windFromDeg, frame.windKmh ?? gustKmh ?? 0);
  const [drift] = useState({ rad: 0 });
  useFrame((_, stepS) => {
    const dtS = cosmeticMotion.active ? stepS : 0;
    drift.rad += turn * dtS;
    const fade = ringFade(orbit.dist);
    const shown: Float32Array = material.uniforms.uClouds!.value;
    for (let i = 0, at = 0; i < clouds.length; i++, at += 4) {
      const slot = clouds[i]!;
      const { kind, baseAngle, ringDist, yMul } = slot;
      const opacity = wanted[i]!;
      const angle = baseAngle + drift.rad * (isDeck(slot) ? 0.35 : 1);
      shown[at] = Math.cos(angle) * ringDist;
      shown[at + 1] = heights[kind] * yMul;
      shown[at + 2] = Math.sin(angle) * ringDist;
      shown[at + 3] = opacity === null ? 0 : shown[at + 3]! + (opacity * fade - shown[at + 3]!) * Math.min(1, 3 * dtS);
    }
  });

  const showing = texture !== null && wanted.some((opacity) => opacity !== null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new forecast lets the clouds move to where it wants them
  useEffect(() => {
    cosmeticMotion.clouds = showing;
    invalidateMapFrame({ resumeCosmetics: showing });
    return () => {
      cosmeticMotion.clouds = false;
      invalidateMapFrame();
    };
  }, [showing, frame]);

  const [words] = useState(() => wordsOf(frame));
  useEffect(() => console.log(`[judge] cloud-real slots=${CLOUDS} ${words}`), [words]);

  return texture && <mesh geometry={geometry} material={material} frustumCulled={false} />;
}

const cloudMaterial = () =>
  new ShaderMaterial({
    uniforms: {
      /** Where each cloud stands, and its opacity. */
      uClouds: { value: new Float32Array(4 * CLOUDS) },
      uPicture: { value: null },
      uTint: { value: null },
    },
    vertexShader: VERTEX,
    fragmentShader: FRAGMENT,
    transparent: true,
    depthWrite: false,
    toneMapped: false,
  });

function wordsOf({ lowPct, midPct, highPct, lowBaseM, shroud }: CloudFrame): string {
  const [low, mid, high] = [lowPct, midPct, highPct].map((pct) => (pct === null ? 'unknown' : Math.round(pct)));
  return `low=${low} mid=${mid} high=${high} baseM=${lowBaseM} shroud=${shroud?.toFixed(2) ?? 'unknown'}`;
}

/** Clouds are warm in a low sun and grey under a covered sky. */
const tintOf = (cloud: number, up: number): Color =>
  new Color('#dfe1e8')
    .multiply(new Color('#ffffff').lerp(new Color('#ffd9b0'), (1 - up) * 0.6))
    .multiply(new Color('#ffffff').lerp(new Color('#b9bec6'), cloud * 0.6));

/** The ring turns with the wind: clockwise from above for one out of the east. */
const turningRadS = (fromDeg: number | null, kmh: number): number =>
  0.005 * (fromDeg === null || Math.sin((fromDeg * Math.PI) / 180) >= 0 ? 1 : -1) * Math.min(2, 0.5 + kmh / 60);

/** In the terrain frame. Clouds stay where they can be seen together with the mountain. */
function floatingHeights(meta: TerrainMeta, { lowBaseM }: CloudFrame): Record<PlacedCloud['kind'], number> {
  const [lowestM, summitM] = meta.ele;
  const above = (elevationM: number) => elevationToWorldY(elevationM, lowestM, exaggeration(meta));
  const summit = above(summitM);
  const low = clamp(above(lowBaseM ?? 0), 0.12 * summit, 1.25 * summit);
  const mid = clamp(above(MID_CLOUD_M), 1.15 * summit, 2.3 * summit);
  return { low, decklow: low, mid, deckmid: mid, high: summit, summit };
}

/** All pictures of all clouds at once: a drawing of its own for each would cost more than the pictures. */
function cloudGeometry(clouds: readonly PlacedCloud[]): InstancedBufferGeometry {
  const quads = clouds.flatMap((cloud, slot) => cloud.quads.map((quad) => ({ ...quad, slot, flat: isDeck(cloud) ? 1 : 0 })));
  const places = quads.flatMap(({ pos, size }) => [...pos, size]);
  const looks = quads.flatMap(({ slot, zRot, opFrac, flat }) => [slot, zRot, opFrac, flat]);
  const geometry = new InstancedBufferGeometry();
  const square = new PlaneGeometry();
  geometry.setIndex(square.index);
  geometry.setAttribute('position', square.getAttribute('position'));
  geometry.setAttribute('uv', square.getAttribute('uv'));
  geometry.setAttribute('aPlace', new InstancedBufferAttribute(Float32Array.from(places), 4));
  geometry.setAttribute('aLook', new InstancedBufferAttribute(Float32Array.from(looks), 4));
  geometry.instanceCount = quads.length;
  return geometry;
}

const VERTEX = `
attribute vec4 aPlace;
attribute vec4 aLook;
uniform vec4 uClouds[${CLOUDS}];
varying vec2 vUv;
varying float vOpacity;
void main() {
  vec4 cloud = uClouds[int(aLook.x + 0.5)];
  vOpacity = cloud.w * aLook.z;
  if (cloud.w <= ${LEAST_OPACITY}) {
    gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
    return;
  }
  vUv = uv;
  float s = sin(aLook.y);
  float c = cos(aLook.y);
  vec2 corner = aPlace.w * vec2(c * position.x - s * position.y, s * position.x + c * position.y);
  // A sheet lies flat, the others face the camera.
  vec4 seen = aLook.w > 0.5
    ? viewMatrix * vec4(cloud.xyz + vec3(corner.x, 0.0, -corner.y), 1.0)
    : viewMatrix * vec4(cloud.xyz, 1.0) + vec4(aPlace.xyz + vec3(corner, 0.0), 0.0);
  gl_Position = projectionMatrix * seen;
}`;

const FRAGMENT = `
uniform sampler2D uPicture;
uniform vec3 uTint;
varying vec2 vUv;
varying float vOpacity;
void main() {
  gl_FragColor = vec4(uTint, min(1.0, vOpacity) * texture2D(uPicture, vUv).a);
  #include <colorspace_fragment>
}`;
