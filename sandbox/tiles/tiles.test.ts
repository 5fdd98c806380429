// @vitest-environment node
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { areaById } from '@/core/areas/areas';
import { tiles } from './tiles';

const ask = (path: string) => tiles({ method: 'GET', host: '', path, query: new URLSearchParams(), headers: {}, body: new Uint8Array() });

/** The elevation in metres at a place, read as a map renderer reads it. */
async function elevationAt([lon, lat]: readonly [number, number], z: number): Promise<number> {
  const across = ((lon + 180) / 360) * 2 ** z;
  const down = ((1 - Math.asinh(Math.tan((lat * Math.PI) / 180)) / Math.PI) / 2) * 2 ** z;
  const { body } = await ask(`/elevation-tiles-prod/terrarium/${z}/${Math.floor(across)}/${Math.floor(down)}.png`);
  const pixels = await sharp(Buffer.from(body as Uint8Array))
    .removeAlpha()
    .raw()
    .toBuffer();
  const at = 3 * (Math.floor((down % 1) * 256) * 256 + Math.floor((across % 1) * 256));
  return pixels[at]! * 256 + pixels[at + 1]! + pixels[at + 2]! / 256 - 32768;
}

test('elevation tiles show a summit at its place, also between the posts of the finest ones', async () => {
  const { center, summitM } = areaById('yotei')!;
  for (const z of [13, 15]) {
    const heightM = await elevationAt(center, z);
    expect(heightM, `zoom ${z}`).toBeGreaterThan(summitM - 12);
    expect(heightM, `zoom ${z}`).toBeLessThanOrEqual(summitM);
  }
});

test('each layer has its own format and zooms', async () => {
  const formats = async (path: string) => (await sharp(Buffer.from((await ask(path)).body as Uint8Array)).metadata()).format;
  expect(await formats('/xyz/pale/9/456/188.png')).toBe('png');
  expect(await formats('/xyz/seamlessphoto/9/456/188.jpg')).toBe('jpeg');
  for (const path of ['/xyz/hillshademap/17/1/1.png', '/xyz/pale/3/9/0.png', '/xyz/pale/9/456/188.jpg', '/xyz/std/9/456/188.png']) {
    expect((await ask(path)).status, path).toBe(404);
  }
});

test('the picture from the air has no holes, far out at sea or on a summit drawn after it', async () => {
  for (const path of ['2/3/1', '15/29200/12063']) {
    const { channels } = await sharp(Buffer.from((await ask(`/xyz/seamlessphoto/${path}.jpg`)).body as Uint8Array)).stats();
    expect(Math.min(...channels.map(({ mean }) => mean)), path).toBeGreaterThan(10);
  }
});
