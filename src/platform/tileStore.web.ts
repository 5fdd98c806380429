import type { TilePack, TilePackOrder, TileProgress, TileStore } from './contract';
import { failable } from './faults';
import { request } from './http';

export type { TilePack, TilePackOrder, TileProgress } from './contract';

// A pack is a cache of its own: the tiles under their addresses, and a card that describes the pack.

const PREFIX = 'tiles-';
const CARD = 'https://pack.invalid/card';
const AT_ONCE = 6;

type Card = { metadata: Record<string, unknown>; progress: TileProgress };

const writeCard = (cache: Cache, card: Card): Promise<void> => cache.put(CARD, new Response(JSON.stringify(card)));

async function readCard(id: string): Promise<Card> {
  const card = await caches.match(CARD, { cacheName: id });
  if (!card) throw new Error(`no tile pack is named ${id}`);
  return (await card.json()) as Card;
}

export const tileStore: TileStore = failable('tileStore', {
  async list(): Promise<TilePack[]> {
    const ids = (await caches.keys()).filter((name) => name.startsWith(PREFIX));
    return Promise.all(ids.map(async (id) => ({ id, metadata: (await readCard(id)).metadata })));
  },
  async create(order, onProgress, onError) {
    const urls = tilesOf(await styleOf(order.styleUrl), order);
    const id = PREFIX + crypto.randomUUID();
    const cache = await caches.open(id);
    const progress: TileProgress = { state: 'active', percent: 0, tiles: 0, bytes: 0 };
    await writeCard(cache, { metadata: order.metadata, progress });
    fill(cache, urls, order.metadata, progress, onProgress).catch((error: Error) => onError(error.message));
  },
  status: async (id) => (await readCard(id)).progress,
  async delete(id) {
    await caches.delete(id);
  },
});

/** The tile's bytes from whichever pack holds it. The map in the browser asks here before it asks the network. */
export async function storedTile(url: string): Promise<ArrayBuffer | null> {
  return (await caches.match(url))?.arrayBuffer() ?? null;
}

async function fill(
  cache: Cache,
  urls: readonly string[],
  metadata: Card['metadata'],
  progress: TileProgress,
  onProgress: (progress: TileProgress) => void,
): Promise<void> {
  for (let start = 0; start < urls.length; start += AT_ONCE) {
    const sizes = await Promise.all(urls.slice(start, start + AT_ONCE).map((url) => store(cache, url)));
    progress.tiles += sizes.length;
    progress.bytes += sizes.reduce((sum, size) => sum + size, 0);
    progress.percent = (100 * progress.tiles) / urls.length;
    if (progress.tiles === urls.length) progress.state = 'complete';
    await writeCard(cache, { metadata, progress });
    onProgress({ ...progress });
  }
}

async function store(cache: Cache, url: string): Promise<number> {
  const reply = await request(url);
  // Where the sea begins there are no tiles.
  if (!reply.ok && reply.status !== 404) throw new Error(`HTTP ${reply.status} for ${url}`);
  const bytes = reply.ok ? await reply.bytes() : new Uint8Array();
  if (reply.ok) await cache.put(url, new Response(bytes, { headers: { 'content-type': reply.header('content-type') ?? '' } }));
  return bytes.length;
}

type Source = { type: string; tiles?: string[]; tileSize?: number; minzoom?: number; maxzoom?: number };

async function styleOf(url: string): Promise<Source[]> {
  const reply = await request(url);
  if (!reply.ok) throw new Error(`HTTP ${reply.status} for the style`);
  const { sources } = (await reply.json()) as { sources?: Record<string, Source> };
  return Object.values(sources ?? {});
}

/** Every tile that the map shows of the box between the two zooms. Tiles of half the size are shown one zoom earlier. */
function tilesOf(sources: readonly Source[], { bounds: [west, south, east, north], minZoom, maxZoom }: TilePackOrder): string[] {
  return sources.flatMap(({ tiles: [template] = [], tileSize = 512, minzoom = 0, maxzoom = 22 }) => {
    const deeper = Math.round(Math.log2(512 / tileSize));
    const urls: string[] = [];
    for (let z = Math.max(minZoom + deeper, minzoom); template && z <= Math.min(maxZoom + deeper, maxzoom); z++) {
      for (let x = columnOf(west, z); x <= columnOf(east, z); x++) {
        for (let y = rowOf(north, z); y <= rowOf(south, z); y++) {
          urls.push(template.replace('{z}', `${z}`).replace('{x}', `${x}`).replace('{y}', `${y}`));
        }
      }
    }
    return urls;
  });
}

const columnOf = (lon: number, z: number): number => Math.floor(((lon + 180) / 360) * 2 ** z);
const rowOf = (lat: number, z: number): number => Math.floor(((1 - Math.asinh(Math.tan((lat * Math.PI) / 180)) / Math.PI) / 2) * 2 ** z);
