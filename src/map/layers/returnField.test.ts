import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { areaById } from '@/core/areas/areas';
import { TerrainAssetError } from '@/terrain/assetError';
import { setMyStart } from '@/terrain/reach/myStarts';
import type { ReachField } from '@/terrain/reach/reach';
import { fetchReachField } from '@/terrain/reach/reachField';
import type { TerrainData } from '@/terrain/terrainMeta';
import { useReturnField } from './returnField';

vi.mock('@/terrain/reach/reachField', () => ({ fetchReachField: vi.fn() }));

const YOTEI = areaById('yotei')!;
// Too coarse for a way back worked out on the phone.
const meta = { id: 'yotei', bbox: [140, 42, 141, 43], metric: [90_000, 90_000], grid: [10, 10], ele: [300, 900], center: [140.5, 42.5] };
const TERRAIN = { meta, heights: new Uint16Array(100) } as unknown as TerrainData;
const FIELD = { meta: { clusters: [{ name: 'Trailhead', ja: '登山口' }] } } as ReachField;

it('loads the way back once, tries a failed one again when it is switched on again, and prefers the user’s own start', async () => {
  const fetched = vi.mocked(fetchReachField);
  fetched.mockRejectedValueOnce(new TerrainAssetError('integrity', 'reach', 'url', 'another digest'));
  fetched.mockRejectedValueOnce(new TerrainAssetError('network', 'reach', 'url', 'no signal'));
  fetched.mockResolvedValue(FIELD);
  const { result, rerender } = renderHook(({ on }) => useReturnField(YOTEI, TERRAIN, on), { initialProps: { on: false } });
  expect(fetched).not.toHaveBeenCalled();

  for (const status of ['invalid', 'none', 'ready', 'ready']) {
    rerender({ on: true });
    await waitFor(() => expect(result.current.status).toBe(status));
    rerender({ on: false });
  }
  expect(fetched).toHaveBeenCalledTimes(3);
  expect(result.current).toMatchObject({ field: FIELD, destination: '登山口' });

  rerender({ on: true });
  act(() => setMyStart('yotei', { lon: 140.5, lat: 42.5, label: 'Lot', kind: 'parking' }));
  expect(result.current).toMatchObject({ field: null, status: 'none', toOwnStart: true });
});
