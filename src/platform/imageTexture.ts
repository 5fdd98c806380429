import { DataTexture, type Texture } from 'three';
import { files } from './files';

type Size = { width: number; height: number };

/** A picture file for the 3D library. The phone decodes it while it fills the graphics memory; no script ever holds its pixels. */
export async function imageTexture(bytes: Uint8Array<ArrayBuffer>, name: string, { width, height }: Size): Promise<Texture> {
  const folder = `${files.cacheDir}textures/`;
  files.makeDir(folder);
  files.writeBytes(folder + name, bytes);
  const texture = new DataTexture(null, width, height);
  texture.image = { data: { localUri: folder + name } as unknown as Uint8Array<ArrayBuffer>, width, height };
  texture.needsUpdate = true;
  return texture;
}
