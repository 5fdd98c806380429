// @vitest-environment node
import { beforeEach, expect, it } from 'vitest';
import { generation, origin, startOrigin } from './fakeOrigin';
import { downloadArea, evictArea } from './packs/packDownload';
import { assetBytes, assetJson, hasLocalAssets, reachMetaAsset, requiredAssetBytes, terrainMetaAsset } from './terrainAssets';
import { parseTerrainMeta, publishedAssetIdentity } from './terrainMeta';

beforeEach(async () => {
  startOrigin();
  await evictArea('yotei');
});

const NEWER = generation({ stampedAt: '2026-12-10', level: 500 });
const identityIn = (files: typeof NEWER, name: string) =>
  publishedAssetIdentity(parseTerrainMeta(JSON.parse(new TextDecoder().decode(files['meta.json']))), name);

it('reads from the pack when it holds the file, else from the web', async () => {
  expect(await assetJson('yotei', 'features.json')).toEqual({ runs: [{ name: 'Run of 300' }] });
  await downloadArea('yotei');
  startOrigin(NEWER);
  expect(await assetJson('yotei', 'features.json')).toEqual({ runs: [{ name: 'Run of 300' }] });
  expect((await assetBytes('yotei', 'relief.jpg'))?.[3]).toBe(300 % 256);
  expect((await terrainMetaAsset('yotei')).ele[0]).toBe(300);
  expect((await terrainMetaAsset('yotei', true)).ele[0]).toBe(500);
  expect(origin.asked).toEqual(['meta.json']);
  expect(await hasLocalAssets('yotei', ['relief.jpg', 'osm.json'])).toBe(true);
});

it('gives nothing for an optional file that cannot be had', async () => {
  origin.answer = () => new Response('', { status: 404 });
  expect([await assetBytes('yotei', 'ates.png'), await assetJson('yotei', 'features.json')]).toEqual([null, null]);
});

it('takes return files of the given generation only, and never the web copy for a stored one that differs', async () => {
  const [older, newer] = [generation(), NEWER].map((files) => identityIn(files, 'reach.bc.skin.bin'));
  expect(await requiredAssetBytes('yotei', 'reach.bc.skin.bin', 6, 5, older!)).toHaveLength(6);
  await expect(requiredAssetBytes('yotei', 'reach.bc.skin.bin', 6, 5, newer!)).rejects.toMatchObject({ code: 'integrity' });
  await expect(requiredAssetBytes('yotei', 'reach.bc.skin.bin', 7, 5, older!)).rejects.toThrow('size 6 disagreed with format size 7');
  await expect(requiredAssetBytes('yotei', 'reach.bc.skin.bin', 6, 5, null)).rejects.toThrow('did not bind reach.bc.skin.bin');

  await downloadArea('yotei');
  startOrigin(NEWER);
  expect((await reachMetaAsset('yotei', 5, identityIn(generation(), 'reach.meta.json'))).blue).toBe(300);
  const current = identityIn(NEWER, 'reach.meta.json');
  await expect(reachMetaAsset('yotei', 5, current)).rejects.toThrow('Downloaded reach.meta.json is from a different bake generation');
  expect((await reachMetaAsset('yotei', 5, current, true)).blue).toBe(500);
});
