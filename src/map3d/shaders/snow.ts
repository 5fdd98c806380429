import { ShaderChunk, Vector3 } from 'three';
import { patch, type Shader } from './patch';

/** Turns a picture of the summer ground into winter: gentle slopes carry snow, forest and steep rock show through. */
export const winterShader = (shader: Shader): void =>
  patch(shader, {
    colour: `
      vec3 c = diffuseColor.rgb;
      float up = clamp(normalize(vGroundNormal).y, 0.0, 1.0);
      float light = luma(c);
      float forest = ramp(0.02, 0.12, c.g - max(c.r, c.b));
      float snow = ramp(0.60, 0.86, up) * (1.0 - 0.9 * forest);
      vec3 snowColour = mix(vec3(0.66, 0.75, 0.90), vec3(0.97, 0.985, 1.0), ramp(0.22, 0.70, light));
      diffuseColor.rgb = mix(mix(c, vec3(0.92 * light), 0.12), snowColour, snow);`,
    roughness: 'roughnessFactor = mix(roughnessFactor, 0.55, ramp(0.60, 0.86, clamp(normalize(vGroundNormal).y, 0.0, 1.0)));',
  });

const LIGHTING = '#include <lights_physical_pars_fragment>';
const DIRECT_LIGHT =
  /float dotNL = saturate\( dot\( geometryNormal, directLight\.direction \) \);\s+vec3 irradiance = dotNL \* directLight\.color;/;
const wrapped = (lighting: string): string =>
  lighting.replace(
    DIRECT_LIGHT,
    `float cosine = dot( geometryNormal, directLight.direction );
	float dotNL = clamp( ( cosine + 0.38 ) / 1.38, 0.0, 1.0 );
	vec3 irradiance = dotNL * directLight.color * mix( vec3( 1.0 ), vec3( 0.74, 0.86, 1.16 ), 1.0 - ramp( -0.30, 0.30, cosine ) );`,
  );
const WRAPPED_LIGHTING = wrapped(ShaderChunk.lights_physical_pars_fragment);
if (WRAPPED_LIGHTING === ShaderChunk.lights_physical_pars_fragment) console.warn('[sss] anchor missing — wrap lighting inactive');

/** Snow lets light through: it reaches past the edge of a shadow and turns blue on the way. */
export function injectSnowSss(shader: Shader): void {
  patch(shader, {});
  shader.fragmentShader = shader.fragmentShader.replace(LIGHTING, WRAPPED_LIGHTING);
}

/** What the wind has drawn into the snow, seen from near. */
export const injectSnowDetail = (shader: Shader): void =>
  patch(shader, {
    functions: `
float ripples(float scale) {
  vec2 along = 0.40 * vec2(0.937, 0.348);
  return valueNoise(scale * vGround.xz + along, 157u) - valueNoise(scale * vGround.xz - along, 157u);
}
`,
    picture: `
      float away = groundDistance();
      float near = 1.0 - ramp(1500.0, 4200.0, away);
      if (near > 0.001) {
        float s = 0.62 * ripples(0.38) + 0.38 * ripples(0.91) * (1.0 - ramp(900.0, 2200.0, away));
        float slope = ramp(0.010, 0.085, 1.0 - normalize(vGroundNormal).y);
        float lit = ramp(0.20, 0.50, luma(gl_FragColor.rgb));
        gl_FragColor.rgb *= 1.0 + 0.20 * near * (0.25 + 0.75 * slope) * (0.45 + 0.55 * lit) * s;
      }`,
  });

/** Towards the sun. All materials hold this very object. */
export const glintReg = { sun: new Vector3(0, 1, 0) };

/** Single crystals that flash in the sun as the camera moves. */
export const injectSnowGlint = (shader: Shader): void =>
  patch(shader, {
    uniforms: { uSunWorldDir: { value: glintReg.sun } },
    functions: 'uniform vec3 uSunWorldDir;\n',
    picture: `
      float r = latticeHash(floor(0.6 * vGround.xz), 311u);
      if (r >= 0.985) {
        vec3 view = normalize(cameraPosition - vGround);
        float facet = pow(max(dot(normalize(vGroundNormal), normalize(uSunWorldDir + view)), 0.0), 40.0);
        float twinkle = ramp(0.74, 0.92, fract(61.7 * r + 4.3 * view.x + 3.1 * view.y));
        float seen = ramp(0.55, 0.72, luma(gl_FragColor.rgb)) * (1.0 - ramp(2500.0, 6000.0, groundDistance()));
        gl_FragColor.rgb += twinkle * seen * (0.25 + 0.75 * facet) * 0.34;
      }`,
  });

/** Keeps the terrain readable where no light falls. */
export const injectShadowLift = (shader: Shader): void =>
  patch(shader, {
    picture: `
      vec3 c = gl_FragColor.rgb;
      float dark = 1.0 - ramp(0.05, 0.30, max(c.r, max(c.g, c.b)));
      gl_FragColor.rgb = c * (1.0 + 0.9 * dark) + dark * vec3(0.020, 0.026, 0.040);`,
  });
