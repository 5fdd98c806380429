import type { Photos } from './contract';
import { failable } from './faults';
import { files } from './files';
import { randomUuid } from './random';

export const photos: Photos = failable('photos', {
  async choose() {
    const chosen = await chosenFile();
    if (!chosen) return null;
    const { width, height } = await createImageBitmap(chosen);
    return { path: keep('ImagePicker', await bytesOf(chosen)), width, height };
  },
  async shrink({ path, width, height }, longestPx) {
    const scale = Math.min(1, longestPx / Math.max(width, height));
    const canvas = new OffscreenCanvas(Math.round(width * scale), Math.round(height * scale));
    const picture = await createImageBitmap(new Blob([files.readBytes(path)]));
    canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
    return keep('ImageManipulator', await bytesOf(await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.8 })));
  },
});

const bytesOf = async (blob: Blob) => new Uint8Array(await blob.arrayBuffer());

function keep(folder: string, bytes: Uint8Array): string {
  const path = `${files.cacheDir}${folder}/${randomUuid()}.jpg`;
  files.makeDir(files.cacheDir + folder);
  files.writeBytes(path, bytes);
  return path;
}

const chosenFile = (): Promise<File | null> =>
  new Promise((resolve) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*' });
    input.addEventListener('change', () => resolve(input.files?.[0] ?? null));
    input.addEventListener('cancel', () => resolve(null));
    input.click();
  });
