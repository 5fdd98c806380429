import { expect, it, vi } from 'vitest';
import { loadBakedRuns } from './bakedRuns';
import { cachedTerrain } from './terrainCache';
import type { TerrainData } from './terrainMeta';

let served: unknown;
vi.mock('./terrainAssets', () => ({ assetJson: async () => served }));
vi.mock('./terrainCache', () => ({ cachedTerrain: vi.fn(() => null) }));

const POINT = [0, 10, 0];

it('keeps each route at its place and drops what is no point', async () => {
  served = { runs: [{ name: 'A', points: [POINT, null, [1, 2]] }, null, { name: 'C' }] };
  expect(await loadBakedRuns('yotei')).toEqual([
    { name: 'A', points: [POINT] },
    { name: '#2', points: [] },
    { name: 'C', points: [] },
  ]);
});

it('takes a field of another kind for one that is not given', async () => {
  const run = { name: 'A', points: [POINT], length: 640, maxSlope: 31.5, aspect: 'NE', ates: 'simple', pSlope: [30] };
  served = {
    runs: [run, { name: {}, points: 'none', length: '640', maxSlope: [], aspect: 7, ates: null, pSlope: {} }, { ates: 'unheard-of' }],
  };
  expect(await loadBakedRuns('yotei')).toEqual([run, { name: '#2', points: [] }, { name: '#3', points: [] }]);
});

it('still knows the routes of the peak in front once the signal is lost', async () => {
  served = { runs: [{ name: 'A', points: [POINT] }] };
  const runs = await loadBakedRuns('yotei');
  served = null;
  expect(await loadBakedRuns('yotei')).toBe(runs);
  expect(await loadBakedRuns('rishiri')).toBeNull();
});

it('waits for no signal while the same terrain is on show', async () => {
  const terrainOf = (): TerrainData => ({ meta: { id: 'yotei' }, heights: new Uint16Array(4) }) as TerrainData;
  vi.mocked(cachedTerrain).mockReturnValue(terrainOf());
  served = { runs: [{ name: 'A', points: [POINT] }] };
  const runs = await loadBakedRuns('yotei');
  served = new Promise(() => {});
  expect(await loadBakedRuns('yotei')).toBe(runs);

  vi.mocked(cachedTerrain).mockReturnValue(terrainOf());
  served = { runs: [] };
  expect(await loadBakedRuns('yotei')).toEqual([]);
});
