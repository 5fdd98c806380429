// @vitest-environment node
import { beforeEach, expect, it } from 'vitest';
import { ORIGIN } from '@/backend/settings';
import { fetchTerrainAssets } from '@/terrain/assetFetch';
import { generation, origin, startOrigin } from '@/terrain/fakeOrigin';
import { downloadArea, evictArea } from '@/terrain/packs/packDownload';
import { PACK_FILES_V2 } from '@/terrain/packs/packFiles';
import { parseTerrainMetaText } from '@/terrain/terrainMeta';
import { fetchReachField } from './reachField';

const metaIn = (files: ReturnType<typeof generation>) => parseTerrainMetaText(new TextDecoder().decode(files['meta.json']));

beforeEach(async () => {
  startOrigin();
  await evictArea('yotei');
});

it('loads the field of the loaded terrain, from the web or wholly from the pack', async () => {
  const meta = metaIn(generation());
  const field = await fetchReachField('yotei', meta);
  expect([field.skin[0], field.climb[0], field.push[0], field.maxslope[0]]).toEqual([13, 23, 33, 43]);
  await downloadArea('yotei');
  startOrigin(generation({ stampedAt: '2026-12-10', level: 500 }));
  expect(await fetchReachField('yotei', meta)).toEqual(field);
  expect(origin.asked).toEqual([]);
});

it('refuses a field of another generation, peak or version', async () => {
  const older = metaIn(generation());
  await expect(fetchReachField('rishiri', older)).rejects.toMatchObject({ code: 'metadata' });
  startOrigin(generation({ stampedAt: '2026-12-10', level: 500 }));
  await expect(fetchReachField('yotei', older)).rejects.toThrow('do not belong to the loaded terrain generation for yotei');
  const without = metaIn(generation({ without: PACK_FILES_V2 }));
  await expect(fetchReachField('yotei', without)).rejects.toThrow(
    'Terrain generation 2026-10-01 does not publish reach.meta.v2.json, reach.bc.push.bin, reach.bc.maxslope.bin',
  );
});

it('comes with its terrain past caches that still hold the last generation', async () => {
  startOrigin(generation({ stampedAt: '2026-12-10', level: 500 }));
  origin.cached = generation();
  const { meta, heights } = await fetchTerrainAssets('yotei', ORIGIN);
  expect([meta.ele[0], heights[1]]).toEqual([500, 500]);
  const field = await fetchReachField('yotei', meta);
  expect([field.meta.blue, field.skin[0]]).toEqual([500, 15]);
});
