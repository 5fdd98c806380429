// @vitest-environment node
import { beforeEach, expect, it } from 'vitest';
import { generation, origin, startOrigin } from './fakeOrigin';
import { cachedTerrain, getTerrain, invalidateTerrainCache } from './terrainCache';
import { terrainDataIdentity } from './terrainIdentity';

const YOTEI = { id: 'yotei', center: [140.8, 42.8] } as const;

beforeEach(() => {
  startOrigin();
  invalidateTerrainCache('yotei');
});

it('loads once for all who ask, and again after the files changed', async () => {
  const [one, other] = await Promise.all([getTerrain(YOTEI), getTerrain(YOTEI)]);
  expect(other).toBe(one);
  expect(await getTerrain(YOTEI)).toBe(one);
  expect(origin.asked).toEqual(['meta.json', 'height.bin']);

  const held = terrainDataIdentity(one);
  expect(cachedTerrain('yotei', held)).toBe(one);
  expect(cachedTerrain('yotei', 'runtime:yotei:1')).toBeNull();
  expect(invalidateTerrainCache('yotei', 'runtime:yotei:1')).toBe(false);
  expect(invalidateTerrainCache('yotei', held)).toBe(true);
  expect(cachedTerrain('yotei')).toBeNull();
  expect(await getTerrain(YOTEI)).not.toBe(one);
});

it('never hands out terrain from before a change of the files', async () => {
  const before = generation({ level: 300 });
  origin.answer = (file) => {
    if (file !== 'height.bin') return null;
    // The metadata has left already when a new generation appears.
    startOrigin(generation({ level: 500 }));
    invalidateTerrainCache('yotei');
    return new Response(before[file], { headers: { 'content-type': 'application/octet-stream' } });
  };
  const data = await getTerrain(YOTEI);
  expect(data.meta.ele[0]).toBe(500);
  expect(cachedTerrain('yotei')).toBe(data);
});

it('passes a failure on and tries afresh the next time', async () => {
  origin.answer = () => new Response('', { status: 503 });
  await expect(getTerrain(YOTEI)).rejects.toMatchObject({ code: 'http', retryable: true });
  origin.answer = null;
  expect((await getTerrain(YOTEI)).heights).toHaveLength(6);
});

it('refuses heights that the metadata does not vouch for', async () => {
  origin.published = { ...generation(), 'height.bin': generation({ level: 301 })['height.bin']! };
  await expect(getTerrain(YOTEI)).rejects.toMatchObject({ code: 'integrity', asset: 'height.bin' });
});

it('names a published generation the same each time and an unstamped terrain by its record', async () => {
  const published = await getTerrain(YOTEI);
  expect(terrainDataIdentity({ ...published })).toBe(terrainDataIdentity(published));
  expect(terrainDataIdentity(published)).toMatch(
    /^published:\["yotei","2026-10-01","[0-9a-f]{24}",12,\[3,2\],\[3,2\],\[140\.7,42\.7,140\.9,42\.9\],\[140\.8,42\.8\],\[1000,800\],\[300,1898\],null,null\]$/,
  );
  const { pack, ...meta } = published.meta;
  const unstamped = { ...published, meta };
  expect(terrainDataIdentity(unstamped)).toBe(terrainDataIdentity(unstamped));
  expect(terrainDataIdentity({ ...unstamped })).not.toBe(terrainDataIdentity(unstamped));
});
