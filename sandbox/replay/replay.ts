import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { heightGrid } from '../land/height';
import { pageScript } from '../pageScript';
import { bytes, type Handler, html, notFound } from '../reply';

const PAGE = join(import.meta.dirname, 'page');
const script = pageScript(join(PAGE, 'replay.ts'));

/** The web origin's replay page, in Japanese below /ja/: it takes a track from the app and plays it on the terrain. */
export const replay: Handler = async ({ path, query }) => {
  const [, file] = /^(?:\/ja)?\/plan\/(.*)$/.exec(path) ?? [];
  if (file === '') return html(await readFile(join(PAGE, 'replay.html'), 'utf8'));
  if (file === 'replay.js') return script();
  if (file === 'ground') return ground(query);
  return notFound();
};

/** Heights in metres over a box, as 32-bit floats; rows run south from the north-west corner. */
function ground(query: URLSearchParams) {
  const [west, south, east, north, posts] = ['west', 'south', 'east', 'north', 'posts'].map((name) => Number(query.get(name)));
  if (!(west! < east! && south! < north! && posts! >= 2 && posts! <= 513)) return notFound();
  return bytes(new Uint8Array(heightGrid([west!, south!, east!, north!], posts!, posts!).buffer), 'application/octet-stream');
}
