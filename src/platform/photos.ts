import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { launchImageLibraryAsync } from 'expo-image-picker';
import type { Photos } from './contract';

export const photos: Photos = {
  async choose() {
    // Encoded anew the picture stands upright, but the module copies the camera's notes, the place among them, into it.
    const { assets } = await launchImageLibraryAsync({ mediaTypes: ['images'], quality: 0.9, exif: false });
    const [chosen] = assets ?? [];
    return chosen ? { path: chosen.uri, width: chosen.width, height: chosen.height } : null;
  },
  async shrink({ path, width, height }, longestPx) {
    const size = width >= height ? { width: Math.min(longestPx, width) } : { height: Math.min(longestPx, height) };
    const drawing = ImageManipulator.manipulate(path).resize(size);
    const drawn = await drawing.renderAsync();
    const { uri } = await drawn.saveAsync({ compress: 0.8, format: SaveFormat.JPEG });
    // A large picture's pixels would otherwise wait for the garbage collector.
    drawing.release();
    drawn.release();
    return uri;
  },
};
