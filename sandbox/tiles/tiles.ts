import { randomUUID } from 'node:crypto';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { cacheFolder } from '../cacheFolder';
import { bytes, type Handler, notFound } from '../reply';
import { type Ground, groundOf } from './ground';
import { elevationTile, hillshadeTile, paleTile, photoTile } from './paint';

type Layer = { zooms: readonly [from: number, to: number]; type: string; draw: (ground: Ground) => Promise<Buffer> };

/** The published tile sets by the path of their tiles. */
const LAYERS: Record<string, Layer> = {
  '/xyz/pale/{}.png': { zooms: [2, 18], type: 'image/png', draw: paleTile },
  '/xyz/seamlessphoto/{}.jpg': { zooms: [2, 18], type: 'image/jpeg', draw: photoTile },
  '/xyz/hillshademap/{}.png': { zooms: [2, 16], type: 'image/png', draw: hillshadeTile },
  '/elevation-tiles-prod/terrarium/{}.png': { zooms: [0, 15], type: 'image/png', draw: elevationTile },
};

const CACHE = cacheFolder('tiles', ['aerial', 'land', 'tiles']);

/** Map tiles, drawn when first asked for and kept for later runs. */
export const tiles: Handler = async ({ path }) => {
  const [, before, z, x, y, after] = /^(.+\/)(\d+)\/(\d+)\/(\d+)(\.\w+)$/.exec(path) ?? [];
  const layer = LAYERS[`${before}{}${after}`];
  const tile = { z: Number(z), x: Number(x), y: Number(y) };
  if (!layer || tile.z < layer.zooms[0] || tile.z > layer.zooms[1] || Math.max(tile.x, tile.y) >= 2 ** tile.z) return notFound();
  const file = join(CACHE, path);
  const kept = await readFile(file).catch(() => null);
  if (kept) return bytes(kept, layer.type);
  const drawn = await layer.draw(groundOf(tile));
  await keep(file, drawn);
  return bytes(drawn, layer.type);
};

/** Others may read or write the same file at any moment: it appears complete or not at all. */
async function keep(file: string, content: Buffer): Promise<void> {
  const part = `${file}.${randomUUID()}`;
  await mkdir(dirname(file), { recursive: true });
  await writeFile(part, content);
  await rename(part, file);
}
