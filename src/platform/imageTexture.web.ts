import { Texture } from 'three';

/** A picture file for the 3D library. */
export async function imageTexture(bytes: Uint8Array<ArrayBuffer>, _name: string, _size: unknown): Promise<Texture> {
  const texture = new Texture(await createImageBitmap(new Blob([bytes])));
  texture.flipY = false;
  texture.needsUpdate = true;
  return texture;
}
