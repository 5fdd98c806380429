import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { TilePack, TilePackOrder, TileProgress, TileStore } from '@/platform/contract';
import { fieldOfflineReadiness, offlineTone } from './offlineReadiness';
import { deleteTilePack, downloadTilePack, tilePackProbe, tilePackStatus } from './tilePackStore';

type Report = Parameters<TileStore['create']>[1];
type StoredPack = TilePack & { progress: TileProgress; order: TilePackOrder };

/** The renderer's store, with the progress of each download in the test's hands. */
const store = vi.hoisted(() => ({
  packs: [] as StoredPack[],
  made: 0,
  isReadable: true,
  report: (() => {}) as Report,
  fail: (_message: string) => {},
}));

vi.mock('@/platform/tileStore', () => {
  const listen = (pack: StoredPack, onProgress: Report, onError: (message: string) => void) => {
    store.report = (progress) => {
      pack.progress = progress;
      onProgress(progress);
    };
    store.fail = onError;
  };
  const find = (id: string) => store.packs.find((pack) => pack.id === id)!;
  const tileStore: TileStore = {
    async list() {
      if (!store.isReadable) throw new Error('locked');
      return store.packs;
    },
    async create(order, onProgress, onError) {
      store.made += 1;
      const pack: StoredPack = {
        id: `${store.made}`,
        metadata: order.metadata,
        progress: { state: 'active', percent: 0, tiles: 0, bytes: 0 },
        order,
      };
      store.packs.push(pack);
      listen(pack, onProgress, onError);
      return pack.id;
    },
    resume: async (id, onProgress, onError) => listen(find(id), onProgress, onError),
    status: async (id) => find(id).progress,
    async delete(id) {
      store.packs = store.packs.filter((pack) => pack.id !== id);
    },
  };
  return { tileStore };
});

const BOX = [140.7, 42.8, 140.9, 42.9] as const;
const HALF: TileProgress = { state: 'active', percent: 50, tiles: 10, bytes: 2000 };
const DONE: TileProgress = { state: 'active', percent: 100, tiles: 20, bytes: 4000 };
const settled = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => {
  vi.useFakeTimers();
  store.packs = [];
  store.isReadable = true;
  vi.spyOn(console, 'log').mockReturnValue();
});

afterEach(() => vi.useRealTimers());

it('replaces the stored pack once one of the chosen detail is complete', async () => {
  const steps: number[][] = [];
  const first = downloadTilePack('yotei', BOX, 'high', (...step) => steps.push(step));
  await settled();
  store.report(HALF);
  store.fail('one tile is late');
  store.report(DONE);
  expect(await first).toEqual({ bytes: 4000, tiles: 20, complete: true, percent: 100, tier: 'high' });
  expect(steps).toEqual([
    [50, 2000],
    [100, 4000],
  ]);
  expect(store.packs[0]!.order).toMatchObject({ minZoom: 10, maxZoom: 16, metadata: { areaId: 'yotei', tier: 'high' } });
  expect(store.packs[0]!.order.bounds[1]).toBeCloseTo(42.8 - 2 / 111.32);

  const second = downloadTilePack('yotei', BOX);
  await settled();
  store.report(HALF);
  expect(await tilePackStatus('yotei')).toMatchObject({ complete: true, tier: 'high' });
  store.report(DONE);
  await second;
  expect(store.packs.map(({ order }) => order.maxZoom)).toEqual([15]);
});

it('gives up after a minute without progress, and goes on from there the next time', async () => {
  const first = downloadTilePack('yotei', BOX);
  await vi.advanceTimersByTimeAsync(50_000);
  store.report(HALF);
  await vi.advanceTimersByTimeAsync(119_000);
  expect(await first).toBeNull();
  expect(await tilePackStatus('yotei')).toMatchObject({ complete: false, percent: 50, tier: 'standard' });

  const second = downloadTilePack('yotei', BOX);
  await settled();
  store.report(DONE);
  expect(await second).toMatchObject({ complete: true });
  expect(store.packs).toHaveLength(1);
});

it('tells no pack from a store that cannot be read', async () => {
  expect(await tilePackProbe('yotei')).toEqual({ ok: true, status: null });
  store.isReadable = false;
  expect(await tilePackProbe('yotei')).toEqual({ ok: false });
  await deleteTilePack('yotei');
});

const known = (first: boolean, complete: boolean) => ({ state: 'known', terrain: first, present: first, complete }) as const;
const checking = { state: 'checking' } as const;
const unknown = { state: 'unknown' } as const;

it.each([
  [known(true, true), known(true, true), 'ready', 'ready', 'ok'],
  [known(true, true), known(true, false), 'ready', 'partial', 'warn'],
  [known(true, true), known(false, false), 'ready', 'absent', 'warn'],
  [known(true, false), known(true, true), 'partial', 'partial', 'warn'],
  [known(false, false), known(true, true), 'absent', 'absent', 'warn'],
  [known(true, true), checking, 'ready', 'checking', 'mute'],
  [known(true, true), unknown, 'ready', 'unknown', 'mute'],
  [checking, unknown, 'checking', 'checking', 'mute'],
  [unknown, checking, 'unknown', 'checking', 'mute'],
  [unknown, known(false, false), 'unknown', 'absent', 'warn'],
] as const)('with terrain %j and tiles %j the views are %s and %s', (terrain, tiles, view3d, view2d, tone) => {
  const readiness = fieldOfflineReadiness(terrain, tiles);
  expect({ ...readiness, tone: offlineTone(readiness) }).toEqual({ view3d, view2d, tone });
});
