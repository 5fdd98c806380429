import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { beginAccountDeletionBarrier, cancelAccountDeletionBarrier } from '@/core/account/accountData';
import { battery } from '@/platform/battery';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import { createMapChoices } from './mapChoices';

vi.mock('@/platform/battery', () => ({ battery: { lowPower: vi.fn() } }));

const stored = async () => {
  const keys = await keyValue.keys();
  return Object.fromEntries(
    await Promise.all(keys.map(async (key) => [key.replace('kelvaron.map.', ''), await keyValue.get(key)] as const)),
  );
};
const store = (texts: Record<string, string>) =>
  Promise.all(Object.entries(texts).map(([name, text]) => keyValue.set(`kelvaron.map.${name}`, text)));
const settled = () => new Promise((resolve) => setTimeout(resolve));

async function opened() {
  const choices = createMapChoices();
  choices.load();
  await vi.waitFor(() => expect(choices.get().ready).toBe(true));
  return choices.get();
}

beforeEach(async () => {
  vi.mocked(battery.lowPower).mockResolvedValue(false);
  await keyValue.removeMany(await keyValue.keys());
});
afterEach(cancelAccountDeletionBarrier);

it('opens in 2D on a phone that saves power, and does not keep that as a choice', async () => {
  vi.mocked(battery.lowPower).mockResolvedValueOnce(true).mockRejectedValueOnce(new Error('unknown'));
  expect([(await opened()).view, (await opened()).view]).toEqual(['2d', '3d']);
  expect(await stored()).toEqual({});
});

it('replaces stored texts that make no sense, but not a view and not the old slope switch', async () => {
  const broken = { 'base.v1': 'autumn', 'terrainReturn.v1': 'yes', 'view.v1': '2D', 'slope.v2': '1' };
  await store(broken);
  expect(await opened()).toMatchObject({ base: 'plain', terrainReturn: false, view: '3d', terrainColour: 'slope' });
  expect(await stored()).toEqual({ ...broken, 'base.v1': 'plain', 'terrainReturn.v1': '0' });
});

it('keeps a choice made before the stored ones were read', async () => {
  await store({ 'terrainReturn.v1': 'broken', 'base.v1': 'winter' });
  const choices = createMapChoices();
  choices.load();
  choices.choose({ terrainReturn: true });
  await vi.waitFor(() => expect(choices.get()).toMatchObject({ ready: true, terrainReturn: true, base: 'winter' }));
  expect(await stored()).toEqual({ 'terrainReturn.v1': '1', 'base.v1': 'winter' });
});

it('goes on with the defaults when nothing can be read', async () => {
  await store({ 'base.v1': 'winter' });
  failOnce('keyValue.get');
  expect((await opened()).base).toBe('plain');
  expect(await stored()).toEqual({ 'base.v1': 'winter' });
});

it('touches nothing once its screen has gone or the account is being deleted', async () => {
  await store({ 'base.v1': 'autumn' });
  const gone = createMapChoices();
  gone.load()();
  const fenced = createMapChoices();
  fenced.load();
  beginAccountDeletionBarrier();
  fenced.choose({ view: '2d' });
  await settled();
  expect([gone.get().ready, fenced.get().ready, await stored()]).toEqual([false, false, { 'base.v1': 'autumn' }]);
});
