/*
 * Chooses, from the mode and the pictures at hand, the material parameters of the ground and the
 * shader features to add to it. The branches are tried from the top and the first that fits
 * returns, so winter and powder fall through to another look while their picture is null. Features
 * are only collected here; they touch a shader when they are called with one, and the registries,
 * mask and span are captured for that moment. The key has to tell apart looks whose feature lists
 * differ.
 */
import type { MeshStandardMaterialParameters, Texture } from 'three';
import type { PowderTime, TerrainMode } from '../sceneInputs';
import type { Shader } from '../shaders/patch';
import { injectAo, injectDemNormal } from '../shaders/relief';
import { injectShadowLift, injectSnowDetail, injectSnowGlint, injectSnowSss, winterShader } from '../shaders/snow';
import {
  injectPowderMask,
  injectReachTint,
  injectSlopeTint,
  POWDER_MIX,
  POWDER_MULTIPLY,
  type ReachRegistry,
  type SlopeTintRegistry,
} from '../shaders/tints';
import { injectAerialHaze, injectCloudDapple, injectSkySheen, injectValleyFog } from '../sky/air';

/** What there is to paint the ground with. */
export type TerrainPaints = {
  mode: TerrainMode;
  /** The summer ground from above, and the same under snow. */
  relief: Texture | null;
  /**
   * Null sends winter, and powder at an hour, to the relief with winterShader over it.
   */
  winter: Texture | null;
  /** The mesh wears the colours of avalanche terrain. */
  hasAtesColours: boolean;
  powderMask: Texture | null;
  /**
   * An hour of the day or 'allday'. With a mask, a number multiplies it over snow and anything
   * else mixes it over the relief.
   */
  powderSeg: PowderTime | null;
  ultra: boolean;
};

type Feature = (shader: Shader) => void;

/** A material: `key` names everything that its shaders depend on. */
export type TerrainLook = { key: string; material: MeshStandardMaterialParameters; features: Feature[] };

const SNOW = '#eef3f8';
/** Until the picture of the ground arrives. */
const DARK = '#26333f';

/**
 * How the ground looks. Features take part in the order of the list, except that of two which change the ground's own colour
 * the later one runs first.
 */
export function terrainLook(
  { mode, relief, winter, hasAtesColours, powderMask, powderSeg, ultra }: TerrainPaints,
  span: readonly [number, number],
  slopes: SlopeTintRegistry,
  reach: ReachRegistry,
): TerrainLook {
  const inUltra = (...features: Feature[]) => (ultra ? features : []);
  const normals: Feature = (shader) => injectDemNormal(shader);
  const occlusion: Feature = (shader) => injectAo(shader);
  const slopeTint =
    (gain?: number): Feature =>
    (shader) =>
      injectSlopeTint(shader, slopes, gain);
  // The `!` holds because the branches that use this have checked the mask first.
  const powder =
    (blend: string): Feature =>
    (shader) =>
      injectPowderMask(shader, powderMask!, span, blend);
  const overRelief = { map: relief, color: relief ? '#ffffff' : DARK };
  const winterSky = [injectCloudDapple, injectSnowGlint, injectSkySheen, injectAerialHaze, injectValleyFog];
  // Ultra and the presence of a map decide which optional features are in the list, so both go
  // into the key beside the row, as in 'return,true,map,return'.
  const look = (row: string, material: MeshStandardMaterialParameters, features: Feature[]): TerrainLook => ({
    key: [row, ultra, material.map ? 'map' : 'plain', mode].join(),
    material: { metalness: 0, ...material },
    features,
  });

  if (mode === 'winter' && winter) {
    return look('winter', { map: winter, roughness: 0.72 }, [
      ...inUltra(injectSnowSss, normals, occlusion),
      injectSnowDetail,
      injectShadowLift,
      ...winterSky,
      slopeTint(),
    ]);
  }
  if (mode === 'winter') {
    return look('snowed-over', { ...overRelief, roughness: 0.9 }, [
      ...inUltra(injectSnowSss),
      winterShader,
      injectSnowDetail,
      injectShadowLift,
      ...winterSky,
      slopeTint(),
    ]);
  }
  if (mode === 'plain') {
    return look('plain', { color: SNOW, roughness: 0.85 }, [
      ...inUltra(injectSnowSss),
      injectSnowDetail,
      injectShadowLift,
      injectSnowGlint,
      injectSkySheen,
      injectAerialHaze,
      slopeTint(0.8),
    ]);
  }
  if (mode === 'powder' && powderMask && typeof powderSeg === 'number') {
    const snow = [injectSnowDetail, injectShadowLift, injectSnowGlint, injectSkySheen, slopeTint()];
    // In the second look winterShader stands after the mask and so, by the rule above, runs before
    // it: the ground is first snowed over, then shaded.
    return winter
      ? look('sun', { map: winter, roughness: 0.72 }, [...inUltra(injectSnowSss, normals), powder(POWDER_MULTIPLY), ...snow])
      : look('sun-snowed-over', { ...overRelief, roughness: 0.9 }, [
          ...inUltra(injectSnowSss),
          powder(POWDER_MULTIPLY),
          winterShader,
          ...snow,
        ]);
  }
  if (mode === 'powder' && powderMask) {
    return look('powder', { map: relief, roughness: 0.95 }, [powder(POWDER_MIX), injectShadowLift, slopeTint()]);
  }
  if (mode === 'return') {
    return look('return', { ...overRelief, roughness: 0.95 }, [
      ...(relief ? inUltra(normals) : []),
      (shader) => injectReachTint(shader, reach, span),
      injectShadowLift,
      slopeTint(),
    ]);
  }
  // What is left here includes powder without its mask, which wears the colours of the mesh.
  const ofRelief = mode === 'photo' || (mode === 'ates' && !hasAtesColours);
  // The material's colour is multiplied with the map and the vertex colours, so white leaves the
  // colours of the mesh as they are.
  return look(
    ofRelief ? 'photo' : 'coloured',
    { map: relief, color: mode === 'photo' || mode === 'ates' ? overRelief.color : '#ffffff', vertexColors: !ofRelief, roughness: 0.95 },
    [
      ...(relief ? inUltra(normals, occlusion) : []),
      injectShadowLift,
      ...(mode === 'photo' ? [injectCloudDapple, injectAerialHaze] : []),
      slopeTint(),
    ],
  );
}
