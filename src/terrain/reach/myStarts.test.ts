import { expect, it, vi } from 'vitest';

const KEY = 'kelvaron.myStart.v1';
const LOT = { lon: 140.8, lat: 42.8, label: 'Lot', kind: 'parking' } as const;

/** Each test is a start of the app of its own. */
async function start() {
  vi.resetModules();
  const { keyValue } = await import('@/platform/keyValue');
  const { failOnce } = await import('@/platform/faults');
  return { keyValue, failOnce, ...(await import('./myStarts')) };
}

it('keeps start points over a restart and drops what is not one', async () => {
  const { keyValue, hydrateMyStarts, myStart, setMyStart } = await start();
  const stored = { yotei: LOT, asahidake: { ...LOT, kind: 'car' }, kurodake: { ...LOT, lon: '140' } };
  await keyValue.set(KEY, JSON.stringify(stored));
  await hydrateMyStarts();
  expect([myStart('yotei'), myStart('asahidake'), myStart('kurodake')]).toEqual([LOT, null, null]);

  setMyStart('annupuri', LOT);
  setMyStart('yotei', null);
  await vi.waitFor(async () => expect(JSON.parse((await keyValue.get(KEY)) ?? '')).toEqual({ annupuri: LOT }));
});

it('loses no stored start point when the first read fails', async () => {
  const { keyValue, failOnce, hydrateMyStarts, myStart, setMyStart } = await start();
  await keyValue.set(KEY, JSON.stringify({ yotei: LOT }));
  failOnce('keyValue.get');
  await hydrateMyStarts();
  expect(myStart('yotei')).toBeNull();

  setMyStart('annupuri', LOT);
  await vi.waitFor(async () => expect(JSON.parse((await keyValue.get(KEY)) ?? '')).toEqual({ yotei: LOT, annupuri: LOT }));
  expect(myStart('yotei')).toEqual(LOT);
});
