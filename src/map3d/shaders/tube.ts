import { SYMBOL_MAX_FRAC, TUBE_RADIUS } from '../terrain/viewGeometry';
import type { Shader } from './patch';

/**
 * Keeps a route's tube from covering what it leads over when the camera comes near: it gets thinner, and rises so that its top
 * stays where it was.
 */
export function patchTube(shader: Shader): void {
  Object.assign(shader.uniforms, { uSymRadius: { value: TUBE_RADIUS }, uSymFrac: { value: SYMBOL_MAX_FRAC } });
  shader.vertexShader = `uniform float uSymRadius;\nuniform float uSymFrac;\n${shader.vertexShader}`.replace(
    '#include <begin_vertex>',
    `#include <begin_vertex>
    float depth = -(modelViewMatrix * vec4(position, 1.0)).z;
    float thinner = uSymRadius - min(uSymRadius, uSymFrac * depth / max(projectionMatrix[1][1], 0.0001));
    transformed += vec3(0.0, thinner, 0.0) - normalize(normal) * thinner;`,
  );
}
