import { DataTexture, LinearFilter } from 'three';
import { clamp } from '@/core/numbers';

const SIZE_PX = 128;

/** Colours from the middle of the sun's glow to its edge. */
const STOPS: readonly { at: number; rgba: readonly number[] }[] = [
  { at: 0, rgba: [255, 250, 232, 255] },
  { at: 0.12, rgba: [255, 240, 188, 255] },
  { at: 0.3, rgba: [255, 210, 90, 242] },
  { at: 0.55, rgba: [255, 176, 60, 87] },
  { at: 1, rgba: [255, 165, 55, 0] },
];

export function makeSunGlowTexture(): DataTexture {
  const data = new Uint8Array(4 * SIZE_PX * SIZE_PX);
  const middle = (SIZE_PX - 1) / 2;
  for (let pixel = 0; pixel < SIZE_PX * SIZE_PX; pixel++) {
    const out = clamp(Math.hypot((pixel % SIZE_PX) - middle, Math.floor(pixel / SIZE_PX) - middle) / middle, 0, 1);
    const next = STOPS.findIndex(({ at }, i) => i > 0 && out <= at);
    const [from, to] = [STOPS[next - 1]!, STOPS[next]!];
    const share = (out - from.at) / (to.at - from.at);
    data.set(
      from.rgba.map((value, channel) => Math.round(value + (to.rgba[channel]! - value) * share)),
      4 * pixel,
    );
  }
  const texture = new DataTexture(data, SIZE_PX, SIZE_PX);
  texture.minFilter = LinearFilter;
  texture.magFilter = LinearFilter;
  texture.needsUpdate = true;
  return texture;
}
