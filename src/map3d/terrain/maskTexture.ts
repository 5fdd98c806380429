import { ClampToEdgeWrapping, DataTexture, LinearFilter } from 'three';
import type { RgbaImage } from './atesColours';

/** A picture that lies over the terrain, its first row in the north. Its bytes are linear light. */
export function maskTexture({ data, width, height }: RgbaImage): DataTexture {
  const texture = new DataTexture(data as Uint8Array<ArrayBuffer>, width, height);
  texture.magFilter = LinearFilter;
  texture.minFilter = LinearFilter;
  texture.wrapS = ClampToEdgeWrapping;
  texture.wrapT = ClampToEdgeWrapping;
  texture.needsUpdate = true;
  return texture;
}
