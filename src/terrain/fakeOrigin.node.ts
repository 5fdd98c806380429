import { createHash } from 'node:crypto';
import { vi } from 'vitest';
import { PACK_FILES, type PackFile } from './packs/packFiles';
import { RETURN_GEOMETRY } from './reach/reach';

// The web origin of the unit tests. It publishes one peak of 3 × 2 posts with a single trailhead.

type Published = Partial<Record<PackFile, Uint8Array<ArrayBuffer>>>;

const cluster = { id: 'a', name: '登山口', en: 'Trailhead', lon: 140.8, lat: 42.8 };
const reach = { model: 'bc', quant: 5, clusters: [cluster] };

/** All files of one generation. `level` is the lowest height and shows in every file but the pictures' beginnings. */
export function generation({
  stampedAt = '2026-10-01',
  level = 300,
  without = [],
}: {
  stampedAt?: string;
  level?: number;
  without?: readonly PackFile[];
} = {}): Published {
  const text = (value: object) => new TextEncoder().encode(JSON.stringify(value));
  const plane = (byte: number) => new Uint8Array(6).fill(10 * byte + level / 100);
  const files: Published = {
    'height.bin': new Uint8Array(Uint16Array.of(0, level, level + 1, level + 2, level + 3, 65535).buffer),
    'features.json': text({ runs: [{ name: `Run of ${level}` }] }),
    'reach.meta.json': text({ ...reach, v: 1, bucketField: 'skin', params: { model: 'board-v5' }, blue: level, amber: level }),
    'reach.bc.skin.bin': plane(1),
    'reach.bc.climb.bin': plane(2),
    'reach.meta.v2.json': text({ ...reach, v: 2, blue: level, geometry: RETURN_GEOMETRY }),
    'reach.bc.push.bin': plane(3),
    'reach.bc.maxslope.bin': plane(4),
    'relief.jpg': Uint8Array.of(0xff, 0xd8, 0xff, level % 256),
    'ates.png': Uint8Array.of(0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, level % 256),
    'osm.json': text({ features: [], level }),
  };
  for (const name of without) delete files[name];
  const stamps = Object.entries(files).map(([name, bytes]) => [name, { sha: sha(bytes), bytes: bytes.length }]);
  const meta = {
    id: 'yotei',
    bbox: [140.7, 42.7, 140.9, 42.9],
    metric: [1000, 800],
    grid: [3, 2],
    ele: [level, 1898],
    center: [140.8, 42.8],
    pack: { stampedAt, files: Object.fromEntries(stamps) },
  };
  return { 'meta.json': text(meta), ...files };
}

const sha = (bytes: Uint8Array): string => createHash('sha256').update(bytes).digest('hex').slice(0, 24);

const typeOf = (file: string): string =>
  ({ json: 'application/json', jpg: 'image/jpeg', png: 'image/png' })[file.split('.').at(-1)!] ?? 'application/octet-stream';

/** A page with status 200, as the origin answers for everything unpublished and during maintenance. */
export const page = (): Response => new Response('<!doctype html><p>Hello', { headers: { 'content-type': 'text/html' } });

export const origin = {
  published: {} as Published,
  /** Set to answer a file in another way; throw to lose the signal. */
  answer: null as ((file: PackFile) => Response | null) | null,
  /** What a cache on the way hands out to all who don't ask past it. */
  cached: {} as Published,
  /** The files asked for, in order. */
  asked: [] as string[],
};

/** Puts the origin behind `fetch`; to be called before each test. */
export function startOrigin(published: Published = generation()): void {
  Object.assign(origin, { published, answer: null, cached: {}, asked: [] });
  vi.spyOn(console, 'log').mockReturnValue();
  vi.stubGlobal('fetch', async (url: string, { headers }: RequestInit = {}) => {
    const file = PACK_FILES.find((name) => url.endsWith(`/yotei.${name}`) || url.includes(`/yotei.${name}?`));
    if (!file) return page();
    origin.asked.push(file);
    const other = origin.answer?.(file);
    const isUncached = new Headers(headers).get('cache-control') === 'no-cache';
    const bytes = (!isUncached && origin.cached[file]) || origin.published[file];
    return other ?? (bytes ? new Response(bytes, { headers: { 'content-type': typeOf(file) } }) : page());
  });
}
