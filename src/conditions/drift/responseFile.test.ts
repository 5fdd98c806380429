import { beforeEach, expect, test } from 'vitest';
import { failOnce } from '@/platform/faults';
import { files } from '@/platform/files';
import { driftGridFromElevations } from './driftGrid';
import { driftCacheName, packWindResponse, readResponse, unpackWindResponse, writeResponse } from './responseFile';
import { terrainWindResponse, type WindResponse } from './windResponse';

const DIR = `${files.cacheDir}winddrift`;

/** Of 5 × so many cells. */
function responseOf(rows: number): WindResponse {
  const W = 9;
  const H = 2 * rows - 1;
  const z = Float32Array.from({ length: W * H }, (_, i) => 700 + 60 * Math.sin(i) + 9 * i);
  return terrainWindResponse(driftGridFromElevations(z, W, H, 30, 30, 2, [140, 42, 141, 43]));
}

const names = async () => (await files.list(DIR)).map(({ name }) => name).sort();

beforeEach(() => files.deleteDir(DIR));

test('a file holds the whole response in its stated places', () => {
  for (const rows of [5, 6]) {
    const response = responseOf(rows);
    const cells = 5 * rows;
    const bytes = packWindResponse(response);
    const view = new DataView(bytes.buffer);
    const start = 4 + view.getUint32(0, true);
    const aspects = start + 3 * cells + (cells % 2);
    expect([start % 8, bytes.length]).toEqual([0, aspects + 66 * cells]);
    expect(JSON.parse(new TextDecoder().decode(bytes.subarray(4, start)))).toMatchObject({
      version: 'wd1',
      nx: 5,
      ny: rows,
      rScale: 1 / 2048,
    });
    expect(view.getUint16(aspects + 14, true)).toBe(response.aspectDeg[7]);
    expect(view.getInt16(aspects + 2 * cells + 2 * (3 * cells + 4), true)).toBe(response.r[3 * cells + 4]);
    expect(unpackWindResponse(bytes)).toEqual(response);
  }
});

test('what is not a whole file of this version is no response', () => {
  const bytes = packWindResponse(responseOf(5));
  const edited = (from: string, to: string) => {
    const copy = bytes.slice();
    copy.set(new TextEncoder().encode(to), Buffer.from(copy).indexOf(from));
    return copy;
  };
  for (const damaged of [edited('wd1', 'wd0'), edited('{', '['), bytes.slice(0, -2), new Uint8Array([...bytes, 0, 0]), new Uint8Array(3)]) {
    expect(unpackWindResponse(damaged)).toBeNull();
  }
});

test('only published terrain has a file', () => {
  expect(driftCacheName('published:["yotei","2026"]', 'wd1|257|257|2')).toBe('published_yotei_2026___wd1_257_257_2.bin');
  expect(driftCacheName(`published:${'x'.repeat(300)}`, 'wd1')).toHaveLength(184);
  expect([driftCacheName('runtime:yotei:1', 'wd1'), driftCacheName(null, 'wd1')]).toEqual([null, null]);
});

test('the four newest responses are kept, and writes of one name never mix', async () => {
  const [small, large] = [responseOf(5), responseOf(9)];
  expect(await readResponse('a.bin')).toBeNull();
  await Promise.all([writeResponse('a.bin', small), writeResponse('a.bin', large)]);
  expect(await readResponse('a.bin')).toEqual(large);
  for (const name of ['b.bin', 'c.bin', 'd.bin', 'e.bin']) {
    await new Promise((resolve) => setTimeout(resolve, 5));
    await writeResponse(name, small);
  }
  expect(await names()).toEqual(['b.bin', 'c.bin', 'd.bin', 'e.bin']);

  failOnce('files.move', 'disk full');
  await writeResponse('e.bin', large);
  expect([await names(), await readResponse('e.bin')]).toEqual([['b.bin', 'c.bin', 'd.bin', 'e.bin'], small]);
});
