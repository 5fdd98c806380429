import { Color, type IUniform, type WebGLProgramParametersWithUniforms } from 'three';

/**
 * A material's shader texts and uniforms, as the renderer hands them over before it compiles them. It reads the uniforms
 * anew for every picture, and an object among them (a colour, a texture) as it stands then.
 */
export type Shader = WebGLProgramParametersWithUniforms;

/**
 * What a feature adds to the standard material, in GLSL. Every piece can read the fragment's place and normal in the terrain
 * frame, `vGround` and `vGroundNormal`; those that need the distance to the camera take `groundDistance()`.
 */
export type Feature = {
  uniforms?: Record<string, IUniform>;
  functions?: string;
  /** Change `diffuseColor`: what light falls on. Of two features at one of these places the later one runs first. */
  colour?: string;
  colourOverVertexColours?: string;
  /** Changes `roughnessFactor`. */
  roughness?: string;
  /** Changes `normal`, in the space of the camera. */
  normal?: string;
  /** Changes `gl_FragColor`, which is ready for the screen, in the order of the features. */
  picture?: string;
};

const AFTER = {
  colour: '#include <map_fragment>',
  colourOverVertexColours: '#include <color_fragment>',
  roughness: '#include <roughnessmap_fragment>',
  normal: '#include <normal_fragment_maps>',
} as const;
const LAST_STEP = '#include <dithering_fragment>';

const GROUND = `
varying vec3 vGround;
varying vec3 vGroundNormal;
`;
const GROUND_FUNCTIONS = `${GROUND}
float groundDistance() { return distance(cameraPosition, vGround); }
float luma(vec3 c) { return dot(c, vec3(0.299, 0.587, 0.114)); }
float ramp(float from, float to, float x) {
  float t = clamp((x - from) / (to - from), 0.0, 1.0);
  return t * t * (3.0 - 2.0 * t);
}
// Integers give the same numbers on every phone; the usual sine does not.
float latticeHash(vec2 cell, uint salt) {
  uvec2 q = uvec2(ivec2(cell)) * uvec2(1597334673u, 3812015801u);
  uint n = (q.x ^ q.y ^ salt) * 1597334673u;
  n = (n ^ (n >> 15)) * 2246822519u;
  return float((n ^ (n >> 13)) >> 8) / 16777216.0;
}
float valueNoise(vec2 p, uint salt) {
  vec2 cell = floor(p);
  vec2 f = p - cell;
  vec2 u = f * f * (3.0 - 2.0 * f);
  float north = mix(latticeHash(cell, salt), latticeHash(cell + vec2(1.0, 0.0), salt), u.x);
  float south = mix(latticeHash(cell + vec2(0.0, 1.0), salt), latticeHash(cell + vec2(1.0, 1.0), salt), u.x);
  return mix(north, south, u.y);
}
`;

/** Adds a feature. Where the material lacks the place that it belongs to, nothing changes. */
export function patch(shader: Shader, { uniforms, functions, picture, ...steps }: Feature): void {
  if (!shader.vertexShader.includes(GROUND)) {
    shader.vertexShader = shader.vertexShader
      .replace('#include <common>', `#include <common>\n${GROUND}`)
      .replace('#include <begin_vertex>', '#include <begin_vertex>\nvGround = position;\nvGroundNormal = normal;');
    shader.fragmentShader = shader.fragmentShader.replace('#include <common>', `#include <common>\n${GROUND_FUNCTIONS}`);
  }
  Object.assign(shader.uniforms, uniforms);
  const insert = (anchor: string, text: string) => {
    shader.fragmentShader = shader.fragmentShader.replace(anchor, text);
  };
  // The features' uniforms stand before what reads them, and what they share before both.
  if (functions) insert(GROUND_FUNCTIONS, GROUND_FUNCTIONS + functions);
  for (const [name, step] of Object.entries(steps)) {
    const anchor = AFTER[name as keyof typeof AFTER];
    insert(anchor, `${anchor}\n{${step}\n}`);
  }
  if (picture) insert(LAST_STEP, `{${picture}\n}\n${LAST_STEP}`);
}

/** Compiled shaders that follow a live value. The oldest go when there are too many; their materials are long gone. */
export function remember(shaders: Shader[], shader: Shader, most = 12): void {
  shaders.push(shader);
  if (shaders.length > most) shaders.shift();
}

export function setUniform(shaders: readonly Shader[], name: string, value: unknown): void {
  for (const { uniforms } of shaders) uniforms[name]!.value = value;
}

const literal = (value: number): string => {
  const text = value.toFixed(9).replace(/0+$/, '');
  return text.endsWith('.') ? `${text}0` : text;
};

/** An sRGB colour as a constant in linear light. */
export const glslLinearColor = (hex: string): string => `vec3(${new Color(hex).toArray().map(literal).join(', ')})`;
