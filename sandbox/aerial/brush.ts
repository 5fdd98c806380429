export type Rgb = readonly [r: number, g: number, b: number];

/** The colour of the pixel at work, changed in place: a colour for each step would be millions of small lists. */
export const pixel = { r: 0, g: 0, b: 0 };

export function paint([r, g, b]: Rgb): void {
  pixel.r = r;
  pixel.g = g;
  pixel.b = b;
}

/** Covers a share of the pixel with another colour. */
export function cover([r, g, b]: Rgb, share: number): void {
  if (share <= 0) return;
  const s = Math.min(1, share);
  pixel.r += (r - pixel.r) * s;
  pixel.g += (g - pixel.g) * s;
  pixel.b += (b - pixel.b) * s;
}

/** Brightens or darkens; 1 changes nothing. */
export function light(factor: number): void {
  pixel.r *= factor;
  pixel.g *= factor;
  pixel.b *= factor;
}
