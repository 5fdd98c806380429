import { DataTexture, type Texture } from 'three';
import { SLOPE_BANDS } from '@/core/ratings';
import { glslLinearColor, patch, remember, type Shader } from './patch';

// What the map lays over the ground: slopes, sun and wind, the way back. The masks cover the terrain with their first row in
// the north.

export const POWDER_MULTIPLY = 'diffuseColor.rgb *= mask;';
export const POWDER_MIX = 'diffuseColor.rgb = mix(diffuseColor.rgb, mask, 0.6);';

/** Size of the terrain in metres. */
type Span = readonly [eastWestM: number, northSouthM: number];

export const injectPowderMask = (shader: Shader, mask: Texture, span: Span, blend: string): void =>
  patch(shader, {
    uniforms: { uPowderMask: { value: mask }, uTerrainSpan: { value: span } },
    functions: 'uniform sampler2D uPowderMask;\nuniform vec2 uTerrainSpan;\n',
    colour: `vec3 mask = texture2D(uPowderMask, vGround.xz / uTerrainSpan + 0.5).rgb; ${blend}`,
  });

export const REACH_TEX_NONE = new DataTexture(new Uint8Array(4), 1, 1);
REACH_TEX_NONE.needsUpdate = true;

export type ReachRegistry = { shaders: Shader[]; tex: Texture; mix: number };

/** The ground loses its colour before the tint comes in. */
export function injectReachTint(shader: Shader, registry: ReachRegistry, span: Span): void {
  patch(shader, {
    uniforms: { uReachTex: { value: registry.tex }, uReachSpan: { value: span }, uReachMix: { value: registry.mix } },
    functions: 'uniform sampler2D uReachTex;\nuniform vec2 uReachSpan;\nuniform float uReachMix;\n',
    colour: `
      vec4 tint = texture2D(uReachTex, vGround.xz / uReachSpan + 0.5);
      float w = uReachMix * tint.a;
      vec3 grey = vec3(dot(diffuseColor.rgb, vec3(0.2126, 0.7152, 0.0722)));
      diffuseColor.rgb = mix(mix(diffuseColor.rgb, grey, clamp(1.7 * w, 0.0, 1.0)), tint.rgb, w);`,
  });
  registry.shaders.push(shader);
}

/** `target` is 1 while slopes are coloured. */
export type SlopeTintRegistry = { shaders: Shader[]; target: number; vexag: number };

/** Each band after the first, blended in around the limit before it: a little more softly at the first and the last one. */
const BANDS = SLOPE_BANDS.slice(1).map(({ hex }, i, bands) => {
  const limitDeg = SLOPE_BANDS[i]!.maxDeg!;
  const softDeg = i === 0 || i === bands.length - 1 ? 0.5 : 0.4;
  const colour = glslLinearColor(hex);
  return i === 0 ? `vec3 band = ${colour};` : `band = mix(band, ${colour}, ramp(${limitDeg - softDeg}, ${limitDeg + softDeg}, deg));`;
});
const FROM_DEG = SLOPE_BANDS[0]!.maxDeg!;

/** Colours the true slope, not the exaggerated one, from where avalanches can start. */
export function injectSlopeTint(shader: Shader, registry: SlopeTintRegistry, gain = 0.55): void {
  patch(shader, {
    uniforms: { uSlopeMix: { value: registry.target }, uSlopeVexag: { value: registry.vexag } },
    functions: 'uniform float uSlopeMix;\nuniform float uSlopeVexag;\n',
    colourOverVertexColours: `
      vec3 n = normalize(vGroundNormal);
      float deg = degrees(atan(length(n.xz) / (max(n.y, 0.0001) * uSlopeVexag)));
      ${BANDS.join('\n      ')}
      diffuseColor.rgb = mix(diffuseColor.rgb, band, ramp(${FROM_DEG - 0.5}, ${FROM_DEG + 0.5}, deg) * uSlopeMix * ${gain.toFixed(2)});`,
  });
  remember(registry.shaders, shader);
}
