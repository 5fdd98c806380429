import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { failOnce } from '@/platform/faults';
import { events } from '@/platform/handset.web';
import { keyValue } from '@/platform/keyValue';
import { beginAccountDeletionBarrier, cancelAccountDeletionBarrier } from './account/accountData';
import { areaById, makeGlobalArea } from './areas/areas';
import {
  dismissPickerHint,
  hydrateStores,
  loadSafetyAck,
  pickerHintPending,
  resetPersistedStoresForAccountDeletion,
  saveSafetyAck,
  startPersistence,
} from './persistence';
import { emptyRose } from './rose';
import {
  areaStore,
  bulletinSeenStore,
  dangerAsOfStore,
  dangerStore,
  langStore,
  qualityStore,
  resetCoreStoresForAccountDeletion,
  roseAsOfStore,
  roseStore,
  userAreasStore,
} from './stores';

const KEY = 'kelvaron.state.v1';
const stored = async () => JSON.parse((await keyValue.get(KEY)) ?? 'null');
let stop = () => {};

beforeEach(async () => {
  vi.useFakeTimers();
  await keyValue.removeMany(await keyValue.keys());
  stop = startPersistence();
});
afterEach(() => {
  stop();
  cancelAccountDeletionBarrier();
  resetPersistedStoresForAccountDeletion();
  vi.useRealTimers();
});

/** The stores forget everything, as when the process ends, and read what was kept. */
async function restart() {
  await vi.advanceTimersByTimeAsync(400);
  stop();
  resetCoreStoresForAccountDeletion();
  await hydrateStores();
  stop = startPersistence();
}

it('writes at once when the app goes out of sight, where its timers stand still', async () => {
  areaStore.set('asahidake');
  events.foreground.tell(false);
  vi.clearAllTimers();
  expect(await stored()).toMatchObject({ area: 'asahidake' });
});

it('keeps every choice over a restart, also for peaks that the user added', async () => {
  const added = makeGlobalArea('裏山', 142.8, 43.5);
  const rose = { ...emptyRose(), alpine: [0, 3, 0, 0, 0, 0, 0, 0] };
  userAreasStore.set([added]);
  areaStore.set(added.id);
  langStore.set('zh-Hant');
  qualityStore.set('thrifty');
  for (const id of ['yotei', added.id]) {
    dangerAsOfStore.set(id, '2026-02-13');
    dangerStore.set(id, 3);
    roseAsOfStore.set(id, '2026-02-12');
    roseStore.set(id, rose);
  }
  bulletinSeenStore.set('yotei', '2026-02-13');
  await restart();

  expect(areaById(areaStore.get())).toEqual(added);
  expect([langStore.get(), qualityStore.get(), bulletinSeenStore.get('yotei')]).toEqual(['zh-Hant', 'thrifty', '2026-02-13']);
  for (const id of ['yotei', added.id]) {
    expect([dangerStore.get(id), dangerAsOfStore.get(id)]).toEqual([3, '2026-02-13']);
    expect([roseStore.get(id), roseAsOfStore.get(id)]).toEqual([rose, '2026-02-12']);
  }

  dangerStore.set('yotei', 0);
  await vi.advanceTimersByTimeAsync(400);
  expect(await stored()).toMatchObject({ danger: { [added.id]: 3 }, dangerAsOf: { [added.id]: '2026-02-13' } });
  expect((await stored()).dangerAsOf).not.toHaveProperty('yotei');
});

it('writes once, a moment after the last change', async () => {
  const set = vi.spyOn(keyValue, 'set');
  for (let level = 1; level <= 5; level++) {
    dangerStore.set('yotei', level);
    await vi.advanceTimersByTimeAsync(399);
  }
  expect(set).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(set).toHaveBeenCalledTimes(1);
  expect((await stored()).danger).toEqual({ yotei: 5 });
  set.mockRestore();
});

describe('a stored snapshot', () => {
  it.each([
    'null',
    'no json',
    '[]',
    '"text"',
    '{"userAreas":[{"id":"x"},null]}',
    '{"userAreas":[{"id":"x","source":"global","center":[142.8,""]}]}',
    '{"lang":"fr","quality":"best","danger":{"yotei":6}}',
  ])('that makes no sense leaves the defaults: %s', async (text) => {
    await keyValue.set(KEY, text);
    await hydrateStores();
    expect([areaStore.get(), userAreasStore.get(), langStore.get(), qualityStore.get(), dangerStore.get('yotei')]).toEqual([
      '',
      [],
      'auto',
      'auto',
      0,
    ]);
  });

  it('is kept as it was found when a part of it is damaged', async () => {
    const damaged = { danger: { yotei: '3', rishiri: 2 }, userAreas: [{ id: 'x' }] };
    await keyValue.set(KEY, JSON.stringify(damaged));
    await hydrateStores();
    dangerStore.set('yotei', 1);
    await vi.advanceTimersByTimeAsync(400);
    expect((await stored()).danger).toEqual({ yotei: 1, rishiri: 2 });
    expect(await keyValue.get(`kelvaron.unreadable.v1:${KEY}`)).toBe(JSON.stringify([damaged]));
  });

  it('gives dates only beside what they date', async () => {
    const dangerAsOf = { yotei: '2026-02-13', rishiri: '2026-13-01', kurodake: '2026-02-13' };
    await keyValue.set(KEY, JSON.stringify({ danger: { yotei: 2, rishiri: 2 }, dangerAsOf, roseAsOf: dangerAsOf }));
    await hydrateStores();
    expect(['yotei', 'rishiri', 'kurodake'].map(dangerAsOfStore.get)).toEqual(['2026-02-13', null, null]);
    expect(roseAsOfStore.get('yotei')).toBeNull();
  });
});

describe('when the store cannot be read', () => {
  const added = makeGlobalArea('裏山', 142.8, 43.5);

  beforeEach(async () => {
    userAreasStore.set([added]);
    langStore.set('ja');
    dangerStore.set('yotei', 3);
    dangerStore.set('rishiri', 1);
    await vi.advanceTimersByTimeAsync(400);
  });

  it('tries again at once', async () => {
    failOnce('keyValue.get');
    await restart();
    expect([langStore.get(), userAreasStore.get()]).toEqual(['ja', [added]]);
  });

  it('tries once more a moment after the start', async () => {
    failOnce('keyValue.get');
    failOnce('keyValue.get');
    await restart();
    await vi.advanceTimersByTimeAsync(400);
    expect([langStore.get(), userAreasStore.get(), dangerStore.get('yotei')]).toEqual(['ja', [added], 3]);
  });

  it('overwrites nothing before it could be read, then joins what changed since', async () => {
    failOnce('keyValue.get');
    failOnce('keyValue.get');
    await restart();
    expect(langStore.get()).toBe('auto');

    failOnce('keyValue.get');
    dangerStore.set('yotei', 4);
    await vi.advanceTimersByTimeAsync(400);
    expect(await stored()).toMatchObject({ lang: 'ja', danger: { yotei: 3 } });

    const newer = makeGlobalArea('前山', 141.8, 43.5);
    userAreasStore.set([newer]);
    await vi.advanceTimersByTimeAsync(400);
    expect(await stored()).toMatchObject({ lang: 'ja', danger: { yotei: 4, rishiri: 1 }, userAreas: [added, newer] });
    expect([langStore.get(), dangerStore.get('rishiri')]).toEqual(['ja', 1]);
  });
});

it('touches nothing while the account is being deleted', async () => {
  dangerStore.set('yotei', 3);
  beginAccountDeletionBarrier();
  await vi.advanceTimersByTimeAsync(400);
  expect(await stored()).toBeNull();
  resetPersistedStoresForAccountDeletion();
  cancelAccountDeletionBarrier();
  await vi.advanceTimersByTimeAsync(1000);
  expect(await stored()).toBeNull();

  await keyValue.set(KEY, '{"lang":"ja"}');
  const hydrating = hydrateStores();
  beginAccountDeletionBarrier();
  await hydrating;
  expect(langStore.get()).toBe('auto');
});

it('keeps the small flags', async () => {
  expect([await loadSafetyAck(), await pickerHintPending()]).toEqual([null, true]);
  saveSafetyAck();
  dismissPickerHint();
  expect([await loadSafetyAck(), await pickerHintPending()]).toEqual([new Date().toISOString(), false]);

  for (let reads = 0; reads < 2; reads++) failOnce('keyValue.get');
  expect([await loadSafetyAck(), await pickerHintPending()]).toEqual([null, false]);
  beginAccountDeletionBarrier();
  saveSafetyAck();
  expect([await loadSafetyAck(), await pickerHintPending()]).toEqual([null, true]);
});
