/** Red, green and blue. The land fades into it at its edge. */
export const SKY = [0.11, 0.17, 0.25] as const;

export const LAND = {
  vertex: `#version 300 es
    in vec3 place;
    in vec3 normal;
    uniform mat4 camera;
    out vec3 at;
    out vec3 facing;
    void main() {
      at = place;
      facing = normal;
      gl_Position = camera * vec4(place, 1.0);
    }`,
  fragment: `#version 300 es
    precision highp float;
    in vec3 at;
    in vec3 facing;
    uniform float halfKm;
    out vec4 color;
    void main() {
      vec3 n = normalize(facing);
      float light = max(dot(n, normalize(vec3(-0.55, 0.6, -0.45))), 0.0);
      vec3 snow = mix(vec3(0.17, 0.27, 0.41), vec3(0.95, 0.97, 1.0), smoothstep(0.15, 0.95, light));
      vec3 forest = mix(vec3(0.10, 0.16, 0.19), vec3(0.45, 0.53, 0.55), light);
      vec3 rock = mix(vec3(0.10, 0.13, 0.18), vec3(0.42, 0.44, 0.49), light);
      vec3 land = mix(forest, snow, smoothstep(0.7, 1.15, at.y + 0.25 * (n.y - 0.9)));
      land = mix(land, rock, smoothstep(0.72, 0.58, n.y));
      float hundreds = at.y * 10.0;
      float contour = 1.0 - min(abs(fract(hundreds - 0.5) - 0.5) / fwidth(hundreds), 1.0);
      land *= 1.0 - 0.16 * contour;
      color = vec4(mix(land, vec3(${SKY}), smoothstep(0.7, 1.0, length(at.xz) / halfKm)), 1.0);
    }`,
};

/** Every piece of the line is a band of even width in the picture. */
export const TRACK = {
  vertex: `#version 300 es
    in vec3 from;
    in vec3 to;
    in vec2 corner;
    in float km;
    uniform mat4 camera;
    uniform vec2 halfSizePx;
    uniform float halfWidthPx;
    uniform float doneKm;
    out float atKm;
    void main() {
      atKm = km;
      vec4 a = camera * vec4(from, 1.0);
      vec4 b = camera * vec4(to, 1.0);
      vec2 along = b.xy / b.w * halfSizePx - a.xy / a.w * halfSizePx;
      along = length(along) > 0.001 ? normalize(along) : vec2(1.0, 0.0);
      gl_Position = corner.x < 0.0 ? a : b;
      vec2 offset = (along * corner.x + vec2(-along.y, along.x) * corner.y) * halfWidthPx;
      gl_Position.xy += offset / halfSizePx * gl_Position.w;
      // Above the land, and the way up above the way down that is still to come.
      gl_Position.z -= (km <= doneKm ? 0.004 : 0.002) * gl_Position.w;
    }`,
  fragment: `#version 300 es
    precision highp float;
    in float atKm;
    uniform float doneKm;
    out vec4 color;
    void main() {
      color = atKm <= doneKm ? vec4(0.93, 0.33, 0.16, 1.0) : vec4(0.08, 0.26, 0.46, 0.8);
    }`,
};

export const SKIER = {
  vertex: `#version 300 es
    uniform mat4 camera;
    uniform vec3 place;
    uniform float sizePx;
    void main() {
      gl_Position = camera * vec4(place, 1.0);
      gl_PointSize = sizePx;
    }`,
  fragment: `#version 300 es
    precision highp float;
    out vec4 color;
    void main() {
      float radius = length(gl_PointCoord - 0.5) * 2.0;
      if (radius > 1.0) discard;
      color = radius > 0.62 ? vec4(1.0) : vec4(0.93, 0.33, 0.16, 1.0);
    }`,
};
