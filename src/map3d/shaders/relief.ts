import { DataTexture, type Texture } from 'three';
import { invalidateMapFrame } from '../frames/invalidation';
import { patch, remember, type Shader, setUniform } from './patch';

// Finer shading than the mesh has, from textures that arrive later. Both lie on the terrain like its colour map, and are
// there only for materials that have one.

const onePixel = (...rgba: [number, number, number, number]): DataTexture => {
  const texture = new DataTexture(new Uint8Array(rgba), 1, 1);
  texture.needsUpdate = true;
  return texture;
};

/** Points straight up. */
export const NORM_FLAT = onePixel(128, 255, 128, 255);
/** Nothing in the way of the sky. */
export const AO_FLAT = onePixel(255, 255, 255, 255);

type Registry = { shaders: Shader[]; tex: Texture | null };

export const normReg: Registry & { vexag: number } = { shaders: [], tex: null, vexag: 1 };
export const aoReg: Registry & { str: number } = { shaders: [], tex: null, str: 0.45 };

/** Shades by the normals of a picture: x east, y up, z south, each as (n + 1) / 2 of a channel. */
export function injectDemNormal(shader: Shader, registry = normReg): void {
  patch(shader, {
    uniforms: {
      uDemNorm: { value: registry.tex ?? NORM_FLAT },
      uDnOn: { value: registry.tex ? 1 : 0 },
      uDnVex: { value: registry.vexag },
    },
    functions: 'uniform sampler2D uDemNorm;\nuniform float uDnOn;\nuniform float uDnVex;\n',
    normal: `
      #ifdef USE_MAP
      if (uDnOn > 0.5) {
        vec3 t = texture2D(uDemNorm, vMapUv).xyz * 2.0 - 1.0;
        vec2 rise = t.xz / max(t.y, 0.05) * uDnVex;
        normal = normalize((viewMatrix * vec4(normalize(vec3(rise.x, 1.0, rise.y)), 0.0)).xyz) * faceDirection;
      }
      #endif`,
  });
  remember(registry.shaders, shader);
}

/** Darkens what sees little of the sky. */
export function injectAo(shader: Shader, registry = aoReg): void {
  patch(shader, {
    uniforms: {
      uAoTex: { value: registry.tex ?? AO_FLAT },
      uAoOn: { value: registry.tex ? 1 : 0 },
      uAoStr: { value: registry.str },
    },
    functions: 'uniform sampler2D uAoTex;\nuniform float uAoOn;\nuniform float uAoStr;\n',
    colour: `
      #ifdef USE_MAP
      if (uAoOn > 0.5) diffuseColor.rgb *= 1.0 - uAoStr * (1.0 - texture2D(uAoTex, vMapUv).r);
      #endif`,
  });
  remember(registry.shaders, shader);
}

/** Gives the normals to the shaders that wait for them, or takes them away. Returns how many there are. */
export function showNormals(texture: Texture | null): number {
  normReg.tex = texture;
  setUniform(normReg.shaders, 'uDemNorm', texture ?? NORM_FLAT);
  setUniform(normReg.shaders, 'uDnOn', texture ? 1 : 0);
  invalidateMapFrame();
  return normReg.shaders.length;
}

export function showOcclusion(texture: Texture | null): number {
  aoReg.tex = texture;
  setUniform(aoReg.shaders, 'uAoTex', texture ?? AO_FLAT);
  setUniform(aoReg.shaders, 'uAoOn', texture ? 1 : 0);
  invalidateMapFrame();
  return aoReg.shaders.length;
}
