import { cameraMatrix, type Vector } from './camera';
import type { Ground } from './ground';
import type { Line } from './line';
import { LAND, SKIER, SKY, TRACK } from './shaders';

export type View = {
  /** Where the camera stands around what it looks at, in radians. */
  turn: number;
  /** Above the horizon, in radians. */
  tilt: number;
  zoom: number;
};

/** Draws the land with the track up to a distance. The drawing context must keep no state for others. */
export function createScene(canvas: HTMLCanvasElement, ground: Ground, line: Line): (doneKm: number, view: View) => void {
  const gl = canvas.getContext('webgl2', { antialias: true });
  if (!gl) throw new Error('no 3D here');
  gl.clearColor(...SKY, 1);
  gl.blendFunc(gl.SRC_ALPHA, gl.ONE_MINUS_SRC_ALPHA);

  const land = landMesh(ground);
  const drawLand = part(gl, LAND, { place: [land.places, 3], normal: [land.normals, 3] }, land.triangles);
  const band = trackBand(line);
  const drawTrack = part(
    gl,
    TRACK,
    { from: [band.from, 3], to: [band.to, 3], corner: [band.corners, 2], km: [band.km, 1] },
    band.triangles,
  );
  const drawSkier = part(gl, SKIER, {}, null);

  return (doneKm, { turn, tilt, zoom }) => {
    const width = Math.round(canvas.clientWidth * devicePixelRatio);
    const height = Math.round(canvas.clientHeight * devicePixelRatio);
    if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height });

    const skier = line.at(doneKm);
    const distance = (1.4 * ground.halfKm) / zoom;
    // The look goes a little towards the skier, and below the land: the controls cover the lower part of the picture.
    const target: Vector = [skier.x * 0.35, skier.y - 0.16 * distance, skier.z * 0.35];
    const x = target[0] + distance * Math.cos(tilt) * Math.sin(turn);
    const z = target[2] + distance * Math.cos(tilt) * Math.cos(turn);
    const y = Math.max(skier.y + distance * Math.sin(tilt), ground.heightAt(x, z) + 0.1);
    const camera = cameraMatrix([x, y, z], target, width / height);

    gl.viewport(0, 0, width, height);
    gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
    gl.enable(gl.DEPTH_TEST);
    gl.disable(gl.BLEND);
    drawLand({ camera, halfKm: ground.halfKm });
    gl.enable(gl.BLEND);
    drawTrack({ camera, doneKm, halfSizePx: [width / 2, height / 2], halfWidthPx: 2.2 * devicePixelRatio });
    gl.disable(gl.DEPTH_TEST);
    drawSkier({ camera, place: [skier.x, skier.y, skier.z], sizePx: 20 * devicePixelRatio });
  };
}

type Uniform = number | readonly number[] | Float32Array;

/** A program with its geometry; the answer draws it. Without triangles it is a single point. */
function part(
  gl: WebGL2RenderingContext,
  { vertex, fragment }: { vertex: string; fragment: string },
  attributes: Record<string, [values: Float32Array, size: number]>,
  triangles: Uint32Array | null,
): (uniforms: Record<string, Uniform>) => void {
  const program = gl.createProgram();
  for (const [type, source] of [
    [gl.VERTEX_SHADER, vertex],
    [gl.FRAGMENT_SHADER, fragment],
  ] as const) {
    const shader = gl.createShader(type)!;
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
  }
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) throw new Error(gl.getProgramInfoLog(program) ?? 'the program does not link');

  const geometry = gl.createVertexArray();
  gl.bindVertexArray(geometry);
  for (const [name, [values, size]] of Object.entries(attributes)) {
    gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
    gl.bufferData(gl.ARRAY_BUFFER, values, gl.STATIC_DRAW);
    const slot = gl.getAttribLocation(program, name);
    gl.enableVertexAttribArray(slot);
    gl.vertexAttribPointer(slot, size, gl.FLOAT, false, 0, 0);
  }
  gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer());
  if (triangles) gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, triangles, gl.STATIC_DRAW);

  return (uniforms) => {
    gl.useProgram(program);
    gl.bindVertexArray(geometry);
    for (const [name, value] of Object.entries(uniforms)) {
      const slot = gl.getUniformLocation(program, name);
      if (typeof value === 'number') gl.uniform1f(slot, value);
      else if (value.length === 16) gl.uniformMatrix4fv(slot, false, value);
      else if (value.length === 3) gl.uniform3fv(slot, value);
      else gl.uniform2fv(slot, value);
    }
    if (triangles) gl.drawElements(gl.TRIANGLES, triangles.length, gl.UNSIGNED_INT, 0);
    else gl.drawArrays(gl.POINTS, 0, 1);
  };
}

function landMesh({ posts, halfKm, heights }: Ground) {
  const stepKm = (2 * halfKm) / (posts - 1);
  const places = new Float32Array(posts * posts * 3);
  const normals = new Float32Array(posts * posts * 3);
  const triangles: number[] = [];
  const height = (row: number, column: number) =>
    heights[Math.min(posts - 1, Math.max(0, row)) * posts + Math.min(posts - 1, Math.max(0, column))]!;
  for (let row = 0; row < posts; row++) {
    for (let column = 0; column < posts; column++) {
      const at = row * posts + column;
      places.set([column * stepKm - halfKm, height(row, column), row * stepKm - halfKm], at * 3);
      const east = (height(row, column - 1) - height(row, column + 1)) / (2 * stepKm);
      const south = (height(row - 1, column) - height(row + 1, column)) / (2 * stepKm);
      normals.set([east, 1, south], at * 3);
      if (row > 0 && column > 0) triangles.push(at, at - 1, at - posts, at - 1, at - posts - 1, at - posts);
    }
  }
  return { places, normals, triangles: new Uint32Array(triangles) };
}

function trackBand({ segments }: Line) {
  const from: number[] = [];
  const to: number[] = [];
  const corners: number[] = [];
  const km: number[] = [];
  const triangles: number[] = [];
  for (const segment of segments) {
    for (let i = 1; i < segment.length; i++) {
      const a = segment[i - 1]!;
      const b = segment[i]!;
      const first = km.length;
      for (const [end, side] of [
        [-1, -1],
        [-1, 1],
        [1, -1],
        [1, 1],
      ] as const) {
        from.push(a.x, a.y, a.z);
        to.push(b.x, b.y, b.z);
        corners.push(end, side);
        km.push(end < 0 ? a.km : b.km);
      }
      triangles.push(first, first + 1, first + 2, first + 1, first + 3, first + 2);
    }
  }
  return {
    from: new Float32Array(from),
    to: new Float32Array(to),
    corners: new Float32Array(corners),
    km: new Float32Array(km),
    triangles: new Uint32Array(triangles),
  };
}
