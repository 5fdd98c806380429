export type Vector = readonly [x: number, y: number, z: number];

const FIELD_OF_VIEW = 0.8;

const minus = (a: Vector, b: Vector): Vector => [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
const dot = (a: Vector, b: Vector): number => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
const cross = (a: Vector, b: Vector): Vector => [a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]];
const unit = (a: Vector): Vector => {
  const length = Math.hypot(...a);
  return [a[0] / length, a[1] / length, a[2] / length];
};

/** From places on the land to the picture, for a camera at `eye` that looks at `target`; column by column. */
export function cameraMatrix(eye: Vector, target: Vector, aspect: number): Float32Array {
  const back = unit(minus(eye, target));
  const right = unit(cross([0, 1, 0], back));
  const up = cross(back, right);
  const near = 0.05;
  const far = 200;
  // A tall picture must still hold the width of the scene.
  const zoom = Math.min(1, aspect) / Math.tan(FIELD_OF_VIEW / 2);
  const depth = (far + near) / (near - far);
  const rows = [
    [...right.map((value) => (value * zoom) / aspect), (-dot(right, eye) * zoom) / aspect],
    [...up.map((value) => value * zoom), -dot(up, eye) * zoom],
    [...back.map((value) => value * depth), -dot(back, eye) * depth + (2 * far * near) / (near - far)],
    [...back.map((value) => -value), dot(back, eye)],
  ];
  return Float32Array.from({ length: 16 }, (_, i) => rows[i % 4]![i >> 2]!);
}
