import { Asset } from 'expo-asset';
import type { ImageSourcePropType } from 'react-native';
import { DataTexture, type Texture } from 'three';
import { files } from './files';

type Size = { width: number; height: number };

/** A JPEG or PNG file for the 3D library. The phone decodes it while it fills the graphics memory; no script ever holds its pixels. */
export async function fileTexture(path: string, { width, height }: Size): Promise<Texture> {
  const texture = new DataTexture(null, width, height);
  texture.image = { data: { localUri: path } as unknown as Uint8Array<ArrayBuffer>, width, height };
  texture.needsUpdate = true;
  return texture;
}

/** The same from a file's content; `name` tells it from others. */
export async function imageTexture(bytes: Uint8Array<ArrayBuffer>, name: string, size: Size): Promise<Texture> {
  const folder = `${files.cacheDir}textures/`;
  files.makeDir(folder);
  files.writeBytes(folder + name, bytes);
  return fileTexture(folder + name, size);
}

/** A picture that ships with the app. */
export async function shippedTexture(picture: ImageSourcePropType): Promise<Texture> {
  const asset = Asset.fromModule(picture as number);
  // In a release its place is a name inside the app's package, which only the system can read: it is to make a file of it.
  if (!asset.localUri?.includes(':')) {
    asset.localUri = null;
    asset.downloaded = false;
  }
  const { localUri, width, height } = await asset.downloadAsync();
  return fileTexture(localUri!, { width: width!, height: height! });
}
