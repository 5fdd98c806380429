import { Asset } from 'expo-asset';
import type { ImageSourcePropType } from 'react-native';
import { Texture } from 'three';
import { files } from './files';

/** A JPEG or PNG file for the 3D library. */
export const fileTexture = (path: string, _size: unknown): Promise<Texture> => textureOf(new Blob([files.readBytes(path)]));

/** The same from a file's content. */
export const imageTexture = (bytes: Uint8Array<ArrayBuffer>, _name: string, _size: unknown): Promise<Texture> =>
  textureOf(new Blob([bytes]));

/** A picture that ships with the app. */
export const shippedTexture = async (picture: ImageSourcePropType): Promise<Texture> =>
  textureOf(await (await fetch(Asset.fromModule(picture as number).uri)).blob());

async function textureOf(file: Blob): Promise<Texture> {
  const texture = new Texture(await createImageBitmap(file, { premultiplyAlpha: 'none' }));
  texture.flipY = false;
  texture.needsUpdate = true;
  return texture;
}
