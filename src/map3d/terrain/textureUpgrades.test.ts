import { Texture, type WebGLRenderer } from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TerrainAssetError } from '@/terrain/assetError';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import { introSpin, orbit, touchIds } from '../camera/cameraState';
import { aoReg, normReg } from '../shaders/relief';
import { dawn } from '../sky/dawn';
import { smallTerrain } from './smallTerrain.node';
import { type UpgradeView, upgradeTextures } from './textureUpgrades';

const NORMALS = { jpegBytes: 9, dimensions: [2, 2], sourceSha256: 'a'.repeat(64) } as const;
const withNormals: Partial<TerrainMeta> = { textureBake: { assets: { 'small.normal.jpg': NORMALS } } };

let view: UpgradeView;
let end = () => {};
const load = vi.fn(async (_gl: WebGLRenderer, _url: string, _name: string) => new Texture());
const shown: string[] = [];
const errors: (string | undefined)[] = [];
/** The names in the cache of what was asked for, without the digest. */
const asked = () => load.mock.calls.map(([, , name]) => name.replace(/a{64}/, ''));

function start(meta: Partial<TerrainMeta> = withNormals) {
  const flat = smallTerrain([[0, 0], [0, 0]], meta); // biome-ignore format: one grid
  end = upgradeTextures(
    flat,
    () => view,
    { onPicture: (kind) => shown.push(kind), onNormalError: (error) => errors.push(error?.code) },
    load,
  );
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  Object.assign(dawn, { revealed: true });
  Object.assign(orbit, { touched: true, dist: 0.5 });
  view = { gl: {} as WebGLRenderer, ultra: true, kind: 'winter', shown: { winter: new Texture(), relief: new Texture() } };
  load.mockReset().mockImplementation(async () => new Texture());
  shown.length = 0;
  errors.length = 0;
});
afterEach(() => {
  end();
  vi.useRealTimers();
});

test('finer shade, then finer colours, then finer slopes, each once', async () => {
  start();
  orbit.dist = 1;
  await vi.advanceTimersByTimeAsync(5000);
  expect([asked(), aoReg.tex]).toEqual([[], expect.any(Texture)]);
  orbit.dist = 0.5;
  await vi.advanceTimersByTimeAsync(5000);
  expect(asked()).toEqual(['small-wintersynth-clean4k-r9', 'small-normal-']);
  expect([shown, errors, normReg.tex]).toEqual([['winter'], [undefined, undefined], expect.any(Texture)]);
  view = { ...view, kind: 'relief' };
  await vi.advanceTimersByTimeAsync(5000);
  expect(asked().slice(2)).toEqual(['small-relief4k']);
  end();
  expect([aoReg.tex, normReg.tex]).toEqual([null, null]);
});

test('a phone that spares its power only gets finer colours', async () => {
  view = { ...view, ultra: false };
  start();
  await vi.advanceTimersByTimeAsync(5000);
  expect([asked(), aoReg.tex]).toEqual([['small-wintersynth-clean4k-r9'], null]);
});

test('nothing is fetched while the picture moves', async () => {
  start();
  touchIds.add(1);
  await vi.advanceTimersByTimeAsync(5000);
  touchIds.clear();
  dawn.revealed = false;
  await vi.advanceTimersByTimeAsync(5000);
  dawn.revealed = true;
  orbit.touched = false;
  Object.assign(introSpin, { startedAtMs: performance.now(), rotatedRad: 0 });
  await vi.advanceTimersByTimeAsync(15_000);
  expect([asked(), aoReg.tex]).toEqual([[], null]);
  await vi.advanceTimersByTimeAsync(7000);
  expect(asked()).toHaveLength(2);
});

test('a failure that may pass is tried again after a while, another one never', async () => {
  load.mockRejectedValueOnce(new TerrainAssetError('network', 'a', 'b', 'no signal'));
  load.mockRejectedValueOnce(new TerrainAssetError('format', 'a', 'b', 'no picture'));
  start({});
  await vi.advanceTimersByTimeAsync(15_000);
  expect(asked()).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(asked()).toHaveLength(2);
  // The terrain publishes no normals, which is said once.
  expect(errors).toEqual([undefined, 'metadata']);
});

test('a picture that arrives after the view has gone is released', async () => {
  const late = new Texture();
  const released = vi.spyOn(late, 'dispose');
  load.mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve(late), 3000)));
  start();
  await vi.advanceTimersByTimeAsync(2500);
  end();
  await vi.advanceTimersByTimeAsync(3000);
  expect([released.mock.calls.length, shown]).toEqual([1, []]);
});
