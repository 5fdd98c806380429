// Repeatable noise on the plane.

/** 32 well-mixed bits of a cell of the plane. */
export function bitsOf(cellX: number, cellY: number, seed: number): number {
  let bits = Math.imul(cellX, 0x27d4eb2d) ^ Math.imul(cellY, 0x165667b1) ^ Math.imul(seed, 0x9e3779b1);
  bits = Math.imul(bits ^ (bits >>> 15), 0x85ebca6b);
  bits = Math.imul(bits ^ (bits >>> 13), 0xc2b2ae35);
  return bits ^ (bits >>> 16);
}

/** The height at a place of a plane through 0 at a cell's corner, tilted at random. */
function tilted(cellX: number, cellY: number, dx: number, dy: number, seed: number): number {
  const bits = bitsOf(cellX, cellY, seed);
  return ((bits & 0xffff) / 0x8000 - 1) * dx + ((bits >>> 16) / 0x8000 - 1) * dy;
}

const ease = (t: number): number => t * t * t * (t * (t * 6 - 15) + 10);

/** Rolling noise with about one hill in a square of side 2; values mostly from -0.7 to 0.7, never beyond 1. */
export function hills(x: number, y: number, seed: number): number {
  const cellX = Math.floor(x);
  const cellY = Math.floor(y);
  const dx = x - cellX;
  const dy = y - cellY;
  const south = tilted(cellX, cellY, dx, dy, seed);
  const southEast = tilted(cellX + 1, cellY, dx - 1, dy, seed);
  const north = tilted(cellX, cellY + 1, dx, dy - 1, seed);
  const northEast = tilted(cellX + 1, cellY + 1, dx - 1, dy - 1, seed);
  const low = south + (southEast - south) * ease(dx);
  const high = north + (northEast - north) * ease(dx);
  return low + (high - low) * ease(dy);
}

const TURN = 2 * Math.PI;

/** One turn of the sine in small steps: the functions of `Math` would take most of the time. */
const SINE = Float32Array.from({ length: 4096 }, (_, step) => Math.sin((step * TURN) / 4096));

/** The slope of the furrows at the place asked for last: a result of its own would be millions of small objects. */
export const slope = { x: 0, y: 0 };

/**
 * Furrows of wavelength 1 that run along the direction (alongX, alongY), a unit vector, with values from -1 to 1.
 * Each cell has furrows of its own phase; neighbours blend, so furrows join and fork as gullies do.
 */
export function furrows(x: number, y: number, alongX: number, alongY: number, seed: number): number {
  const cellX = Math.floor(x);
  const cellY = Math.floor(y);
  let total = 0;
  let value = 0;
  let change = 0;
  for (let j = -1; j <= 1; j++) {
    for (let i = -1; i <= 1; i++) {
      const bits = bitsOf(cellX + i, cellY + j, seed);
      // The middle half of its cell holds each centre, so none beyond the neighbours can reach this point.
      const dx = x - cellX - i - 0.25 - (bits & 0xffff) / 0x20000;
      const dy = y - cellY - j - 0.25 - (bits >>> 16) / 0x20000;
      const near = 1 - (dx * dx + dy * dy) / (1.25 * 1.25);
      if (near <= 0) continue;
      const weight = near * near * near;
      const step = Math.round(4096 * (dx * alongY - dy * alongX));
      total += weight;
      value += weight * SINE[(step + 1024) & 4095]!;
      change -= weight * SINE[step & 4095]!;
    }
  }
  slope.x = (TURN * alongY * change) / total;
  slope.y = (-TURN * alongX * change) / total;
  return value / total;
}
