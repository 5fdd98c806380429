import { SYMBOL_MAX_FRAC, TUBE_RADIUS } from '../terrain/viewGeometry';
import type { Shader } from './patch';

/**
 * Keeps a route's tube from covering what it leads over when the camera comes near: it gets thinner, and rises so that its top
 * stays where it was. The tube then gets `widths` times as wide.
 */
const tubePatch = (widths: number) => (shader: Shader) => {
  const uniforms = { uSymRadius: TUBE_RADIUS, uSymFrac: SYMBOL_MAX_FRAC, uWidths: widths };
  for (const [name, value] of Object.entries(uniforms)) {
    shader.uniforms[name] = { value };
    shader.vertexShader = `uniform float ${name};\n${shader.vertexShader}`;
  }
  shader.vertexShader = shader.vertexShader.replace(
    '#include <begin_vertex>',
    `#include <begin_vertex>
    float depth = -(modelViewMatrix * vec4(position, 1.0)).z;
    float radius = min(uSymRadius, uSymFrac * depth / max(projectionMatrix[1][1], 0.0001));
    transformed += vec3(0.0, uSymRadius - radius, 0.0) + normalize(normal) * (uWidths * radius - uSymRadius);`,
  );
};

export const patchTube = tubePatch(1);
export const patchSelectedTube = tubePatch(2);
