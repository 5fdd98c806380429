import { expect, it, vi } from 'vitest';
import type { HttpReply } from '@/platform/http';
import { httpReply } from '../../sandbox/askDirectly';
import { json } from '../../sandbox/reply';
import { fetchGlobalTerrain } from './globalTerrain';

const reply = (value: unknown, status?: number): HttpReply => httpReply(json(value, status));

/** Elevations that rise to the north by 1000 m a degree. */
const slope = async (url: string): Promise<HttpReply> => {
  const lats = new URL(url).searchParams.get('latitude')!.split(',').map(Number);
  return reply({ elevation: lats.map((lat) => lat * 1000) });
};

it('asks in batches and lays the grid out from the north-west corner', async () => {
  const fetchOrigin = vi.fn(slope);
  const { meta, heights } = await fetchGlobalTerrain(142, 43, 'global-43.0000_142.0000', 5, 41, fetchOrigin);
  expect(fetchOrigin).toHaveBeenCalledTimes(17);
  expect(meta.metric[0]).toBeCloseTo(10_000);
  expect(meta.metric[1]).toBeCloseTo((10_000 * 110_540) / 111_320);
  expect([heights[0], heights[20 * 41], heights[41 * 41 - 1]]).toEqual([65535, 32768, 0]);
});

it.each([
  ['a pole', [142, 90], slope, 'invalid bounds or dimensions'],
  [
    'the open sea',
    [142, 43],
    async (url: string) =>
      reply({ elevation: ((await slope(url).then((r) => r.json())) as { elevation: number[] }).elevation.map(() => 0) }),
    'no measurable elevation range',
  ],
  ['a short reply', [142, 43], async () => reply({ elevation: [1, 2, 3] }), 'expected 100 finite samples'],
  ['too many requests', [142, 43], async () => reply({}, 429), 'elevation.json returned HTTP 429'],
] as const)('refuses %s', async (_, [lon, lat], fetchOrigin, message) => {
  await expect(fetchGlobalTerrain(lon, lat, 'id', 5, 40, fetchOrigin)).rejects.toThrow(message);
});
