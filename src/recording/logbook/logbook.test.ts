import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { beginAccountDeletionBarrier, cancelAccountDeletionBarrier } from '@/core/account/accountData';
import { localAccountWipeKeys } from '@/core/account/accountDeletion';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import { CLIMB, REST, walk } from '@/recording/track/trackFixture';
import { computeStats } from '@/recording/track/trackStats';
import type { Track } from '@/recording/track/trackTypes';
import { deleteTrack, listTracks, newTrackId, readLogbook, readTrack, readTracks, removeTrack, saveTrack } from './logbook';

const INDEX = 'kelvaron.tracks.v1';

function tour(id: string, startedAt: number, seconds = 300): Track {
  const fixes = walk([{ ...CLIMB, seconds }]);
  return {
    id,
    areaId: 'yotei',
    areaName: '羊蹄山',
    activity: 'ski-tour',
    startedAt,
    endedAt: startedAt + 1,
    fixes,
    stats: computeStats(fixes),
  };
}
const [A, B, C] = [tour('trk-a', 1), tour('trk-b', 2), tour('trk-c', 3)];

const put = (key: string, value: unknown) => keyValue.set(key, typeof value === 'string' ? value : JSON.stringify(value));
const ids = async () => (await listTracks()).map(({ id }) => id);
const listedIds = async () => (await readLogbook())?.tours.map(({ id }) => id);
async function contents(): Promise<Record<string, string>> {
  const keys = await keyValue.keys();
  return Object.fromEntries(await Promise.all(keys.map(async (key) => [key, (await keyValue.get(key)) ?? ''])));
}

/** Lets that many writes through; then the app is dead, until the spies are taken away. */
function killAfter(writes: number): void {
  let left = writes;
  const store = { ...keyValue };
  for (const name of ['get', 'keys', 'set', 'remove', 'removeMany'] as const) {
    const reads = name === 'get' || name === 'keys';
    vi.spyOn(keyValue, name).mockImplementation((...values: never[]): Promise<never> => {
      if (reads ? left <= 0 : left-- <= 0) return Promise.reject(new Error('killed'));
      return (store[name] as (...values: never[]) => Promise<never>)(...values);
    });
  }
}

beforeEach(async () => keyValue.removeMany(await keyValue.keys()));
afterEach(() => {
  vi.restoreAllMocks();
  cancelAccountDeletionBarrier();
});

it('names a tour after its start', () => {
  expect([35, 36, 1_700_000_000_000, 1_735_689_612_345].map(newTrackId)).toEqual([
    'trk-z-z',
    'trk-10-10',
    'trk-loyw3v28-0',
    'trk-m5d4s46x-9ix',
  ]);
});

it('stores, lists, replaces and deletes tours', async () => {
  expect(await readLogbook()).toEqual({ tours: [], unreadable: [] });
  for (const track of [B, A, C]) expect(await saveTrack(track)).toBe(true);
  expect(await listTracks()).toEqual([C, B, A]);
  expect(await readTrack('trk-a')).toEqual(A);

  const longer = tour('trk-a', 4, 600);
  expect(await saveTrack(longer)).toBe(true);
  expect(await readTracks()).toEqual([longer, C, B]);
  expect((await readLogbook())?.tours[0]?.stats).toEqual(longer.stats);

  expect(await removeTrack('trk-c')).toBe(true);
  await deleteTrack('trk-b');
  expect(await ids()).toEqual(['trk-a']);
  expect(await readTrack('trk-c')).toBeNull();
});

it('lists tours without reading their fixes', async () => {
  const fixes = walk([{ ...CLIMB, seconds: 6000 }]);
  const resumed = walk([{ ...REST, seconds: 600 }]).map((fix) => ({ ...fix, ele: 1100, t: fix.t + 9_000_000 }));
  await saveTrack({ ...A, fixes: [...fixes, ...resumed] });
  const read = vi.spyOn(keyValue, 'get');
  const [card] = (await readLogbook())?.tours ?? [];
  expect(read.mock.calls).toEqual([[INDEX]]);
  expect(card).not.toHaveProperty('fixes');
  expect(card?.pace?.ascentM).toBeGreaterThan(580);
  expect(card?.cells.length).toBeGreaterThan(5);
  // A rise, a gap between the two segments, and a level line.
  const gap = card!.profile.indexOf(null);
  expect(card!.profile.length).toBeLessThanOrEqual(82);
  expect(card!.profile.slice(0, 2)).toEqual([508, 508]);
  expect(card!.profile[gap - 1]).toBeGreaterThan(1080);
  expect(new Set(card!.profile.slice(gap + 1))).toEqual(new Set([1100]));
});

it('leaves nothing behind an account deletion', async () => {
  await saveTrack(A);
  const keys = await keyValue.keys();
  expect(localAccountWipeKeys(keys, '')).toEqual(expect.arrayContaining([INDEX, `${INDEX}:trk-a`]));
  expect(keys).toHaveLength(2);
});

describe('a logbook of one array', () => {
  it('is split into tours, with nothing thrown away', async () => {
    const nameless = { ...B, id: undefined };
    await put(INDEX, [C, A, nameless, { ...A, startedAt: 9 }, { id: 'trk-x', fixes: [], note: 'no figures' }]);
    expect(await ids()).toEqual(['old-3', 'trk-c', 'old-2', 'trk-a']);
    expect(await readLogbook()).toMatchObject({ unreadable: ['trk-x'] });
    expect(await keyValue.get(`${INDEX}:trk-x`)).toContain('no figures');
    expect(await saveTrack(tour('trk-d', 8))).toBe(true);
    expect(await listedIds()).toEqual(['old-3', 'trk-d', 'trk-c', 'old-2', 'trk-a']);
  });

  it('is kept when its text is damaged', async () => {
    const cut = JSON.stringify([A, B]).slice(0, -20);
    await put(INDEX, cut);
    expect(await saveTrack(C)).toBe(true);
    expect(await listedIds()).toEqual(['trk-c']);
    expect(Object.values(await contents())).toContain(JSON.stringify(cut));
  });

  it('stays whole while there is no room for a second copy, and new tours still find theirs', async () => {
    await put(INDEX, [A, B]);
    const { set } = keyValue;
    const room = 1.7 * JSON.stringify([A, B]).length;
    const full = vi.spyOn(keyValue, 'set').mockImplementation(async (key, value) => {
      const others = Object.entries(await contents()).filter(([other]) => other !== key);
      if (others.reduce((sum, [, text]) => sum + text.length, value.length) > room) throw new Error('the store is full');
      return set(key, value);
    });
    expect(await listTracks()).toEqual([B, A]);
    expect(await listedIds()).toEqual(['trk-b', 'trk-a']);
    expect(await readTrack('trk-a')).toEqual(A);
    expect(await removeTrack('trk-a')).toBe(false);
    expect(await keyValue.keys()).toEqual([INDEX]);

    const finishedA = tour('trk-a', 4, 303);
    expect(await saveTrack(finishedA)).toBe(true);
    expect(await saveTrack(C)).toBe(false);
    expect(await listTracks()).toEqual([finishedA, B]);

    full.mockRestore();
    expect(await listTracks()).toEqual([finishedA, B]);
    expect(await removeTrack('trk-a')).toBe(true);
    expect(await listedIds()).toEqual(['trk-b']);
  });
});

describe('a damaged tour', () => {
  it.each([
    ['text that ends early', JSON.stringify(B).slice(0, -9), []],
    ['a record without figures', { ...B, stats: undefined }, []],
    ['a fix beyond the pole', { ...B, fixes: [{ lat: 91, lon: 142, t: 1 }, ...B.fixes] }, ['trk-b']],
  ])('(%s) refuses only its own rewriting', async (_, stored, shown) => {
    await saveTrack(A);
    await put(`${INDEX}:trk-b`, stored);
    expect(await ids()).toEqual([...shown, 'trk-a']);
    expect(await readLogbook()).toMatchObject({ unreadable: shown.length > 0 ? [] : ['trk-b'] });

    expect(await saveTrack(B)).toBe(false);
    expect(await saveTrack(C)).toBe(true);
    expect(await removeTrack('trk-a')).toBe(true);
    expect(await ids()).toEqual(['trk-c', ...shown]);

    expect(await removeTrack('trk-b')).toBe(true);
    expect(await saveTrack(B)).toBe(true);
    expect(await ids()).toEqual(['trk-c', 'trk-b']);
  });

  it('costs nothing when it is the index', async () => {
    for (const track of [A, B]) await saveTrack(track);
    const index = (await keyValue.get(INDEX)) ?? '';
    const whole = await readLogbook();
    const [version, line, ...others] = index.split('\n');
    const [id, summary] = JSON.parse(line!);
    const spoilt = [
      { id: 'trk-a' },
      { areaName: {} },
      { startedAt: null },
      { endReason: 'tired' },
      { stats: undefined },
      { stats: { ...summary.stats, distanceM: null } },
      { profile: undefined },
      { profile: ['high'] },
      { pace: {} },
      { cells: [null] },
    ].map((fields) => [version, JSON.stringify([id, { ...summary, ...fields }]), ...others].join('\n'));
    for (const damaged of ['{"v":1}', '{"v":0}\n', index.slice(0, -9), index.replace('"trk-a"', 'trk-a'), ...spoilt]) {
      await put(INDEX, damaged);
      expect(await readLogbook()).toEqual(whole);
      expect(await saveTrack(B)).toBe(true);
      expect(await listedIds()).toEqual(['trk-b', 'trk-a']);
    }
  });
});

describe('killed after any number of writes', () => {
  const longB = tour('trk-b', 2, 600);
  it.each([
    [
      'a save',
      () => saveTrack(C),
      [
        [A, B],
        [A, B, C],
      ],
    ],
    [
      'a replacement',
      () => saveTrack(longB),
      [
        [A, B],
        [A, longB],
      ],
    ],
    ['a deletion', () => removeTrack('trk-b'), [[A, B], [A]]],
    ['a reading that mends the index', () => readLogbook(), [[A, B]]],
  ])('%s leaves the logbook as it was before or after', async (_, operate, states) => {
    for (const form of ['array', 'entries', 'entries without index']) {
      for (let writes = 0; writes < 12; writes++) {
        await keyValue.removeMany(await keyValue.keys());
        if (form === 'array') await put(INDEX, [A, B]);
        else for (const track of [A, B]) await saveTrack(track);
        if (form === 'entries without index') await keyValue.remove(INDEX);

        killAfter(writes);
        const done = await operate();
        vi.restoreAllMocks();

        const found = (await listTracks()).reverse();
        expect(done ? [states.at(-1)] : states).toContainEqual(found);
        // The cards agree with the tours behind them.
        expect((await readLogbook())?.tours.reverse().map(({ id, stats }) => [id, stats])).toEqual(
          found.map(({ id, stats }) => [id, stats]),
        );
      }
    }
  });
});

describe('a store that fails', () => {
  it('is told from an empty one, and nothing is written on a failed read', async () => {
    await saveTrack(A);
    const before = await contents();
    for (const operation of ['keyValue.get', 'keyValue.keys']) {
      for (const [operate, failure] of [
        [readLogbook, null],
        [readTracks, null],
        [listTracks, []],
        [() => saveTrack(B), false],
        [() => removeTrack('trk-a'), false],
      ] as const) {
        failOnce(operation);
        expect(await operate()).toEqual(failure);
        expect(await contents()).toEqual(before);
      }
    }
    failOnce('keyValue.get');
    expect(await readTrack('trk-a')).toBeNull();
    failOnce('keyValue.remove');
    expect(await removeTrack('trk-a')).toBe(false);
    expect(await ids()).toEqual(['trk-a']);
  });
});

it('does nothing while the account is being deleted, also when that begins half-way', async () => {
  await saveTrack(A);
  const before = await contents();
  const operations = [() => saveTrack(B), () => saveTrack(tour('trk-a', 5)), () => removeTrack('trk-a')];
  for (const operate of operations) {
    const outcome = operate();
    beginAccountDeletionBarrier();
    expect(await outcome).toBe(false);
    expect(await operate()).toBe(false);
    expect(await listTracks()).toEqual([]);
    expect(await readLogbook()).toBeNull();
    cancelAccountDeletionBarrier();
    expect(await contents()).toEqual(before);
  }
});

it('queues saves and deletes that come at once', async () => {
  await Promise.all([saveTrack(A), saveTrack(B), removeTrack('trk-a'), saveTrack(C)]);
  expect(await listedIds()).toEqual(['trk-c', 'trk-b']);
  expect(await ids()).toEqual(['trk-c', 'trk-b']);
});
