import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { setStorageFull } from '@/platform/faults';
import { files } from '@/platform/files';
import type { PhoneLocation } from '@/platform/location';
import type { TaskOptions } from '@/platform/tasks';
import { locationAt, startApp } from './appRun';
import { writeActiveMarker } from './journal/activeMarker';
import { appendToJournal, openJournal, readJournal } from './journal/journal';
import { newJournal, type PausedBy } from './journal/journalText';
import { lastFix, resetFixBusForAccountDeletion, subscribeFix } from './position/fixBus';
import { endSession, ingestFixes, type RecordingSession, runningSession, startSession } from './runningRecording';

const START = Date.UTC(2026, 0, 10, 0, 0, 0);
const at = (second: number, coords?: Partial<PhoneLocation['coords']>) => locationAt(START + second * 1000, coords);

const header = {
  v: 1 as const,
  kind: 'header' as const,
  id: `tour-${START}`,
  activity: 'xc',
  startedAt: new Date(START).toISOString(),
  startedAtMs: START,
};
let path = '';
let session: RecordingSession;
const setPausedAt = (second: number, by: PausedBy | null) => {
  vi.setSystemTime(START + second * 1000);
  session.setPaused(by);
};

const marker = () => ({ id: `tour-${START}`, activity: 'xc', startedAtMs: START, path });

/** The journaled times; a negative one starts a segment. */
const journaled = () => readJournal(path)?.fixes.map(({ t, segmentStart }) => (segmentStart ? -t : t));

beforeEach(() => {
  vi.useFakeTimers({ now: START });
  endSession();
  resetFixBusForAccountDeletion();
  path = openJournal(header);
  session = startSession(path, newJournal(header), { myStart: null, parking: null });
});
afterEach(() => {
  setStorageFull(false);
  vi.useRealTimers();
});

test('a batch is journaled oldest first, without what is too inaccurate, too old or no place at all', async () => {
  await ingestFixes([
    at(9, { accuracy: 50 }),
    at(3, { accuracy: null, speed: -1, altitude: Number.NaN }),
    at(6, { accuracy: 50.5 }),
    at(-1),
    at(7, { latitude: Number.NaN }),
    at(9),
  ]);
  await ingestFixes([at(9), at(8), at(12)]);
  expect(journaled()).toEqual([3, 9, 12]);
  expect(readJournal(path)?.fixes[0]).toMatchObject({ acc: null, speed: 0, alt: null });
});

test('a pause keeps the place shown and the journal still', async () => {
  const shown: number[] = [];
  const undo = subscribeFix(({ ts }) => shown.push((ts - START) / 1000));
  await ingestFixes([at(3)]);
  setPausedAt(5, 'user');
  await ingestFixes([at(10, { accuracy: 60 }), at(9, { accuracy: 20 }), at(8), at(11, { accuracy: null })]);
  await ingestFixes([at(12, { accuracy: null })]);
  setPausedAt(20, null);
  await ingestFixes([at(19), at(20), at(23)]);
  undo();
  expect(journaled()).toEqual([3, -20, 23]);
  expect(shown).toEqual([3, 9, 20, 23]);
});

test('a full phone records on, also through a pause that begins and ends on it', async () => {
  const sunk: number[] = [];
  session.follower = { add: ({ t }) => sunk.push(t), onChange: () => {}, onEnd: () => {} };
  setStorageFull(true);
  await ingestFixes([at(3)]);
  setPausedAt(5, 'user');
  setPausedAt(20, null);
  await ingestFixes([at(21)]);
  expect([sunk, lastFix()?.ts, session.writeFailed]).toEqual([[3, 21], START + 21_000, true]);

  setStorageFull(false);
  await ingestFixes([]);
  expect([session.writeFailed, journaled(), files.readText(path)]).toEqual([false, [3, -21], expect.stringContaining('"t":21')]);
});

test('a recording that was ended here is not opened again', async () => {
  await writeActiveMarker(marker());
  endSession();
  await ingestFixes([at(60)]);
  expect([runningSession(), journaled()]).toEqual([null, []]);
});

test('a batch that comes while an earlier one opens the recording does not overtake it', async () => {
  await writeActiveMarker(marker());
  for (let steps = 0; steps < 20; steps++) {
    const app = await startApp({ withoutScreen: true });
    app.handset.runningTasks = { 'kelvaron-bg-location': {} as TaskOptions };
    const first = app.deliver(at(2 * steps + 1));
    for (let i = 0; i < steps; i++) await null;
    await Promise.all([first, app.deliver(at(2 * steps + 2))]);
  }
  expect(journaled()?.map(Math.abs)).toEqual(Array.from({ length: 40 }, (_, i) => i + 1));
});

describe('locations that reach a new run of the app', () => {
  const HOUR_S = 3600;
  test.each<[string, number, () => void, number[]]>([
    ['go on with the recording in a new segment', 60, () => {}, [1, -60]],
    ['leave a recording of yesterday alone', 16 * HOUR_S + 1, () => {}, [1]],
    ['leave a finished one alone', 60, () => appendToJournal([{ kind: 'end', endReason: 'manual', trimAt: null, atMs: START }]), [1]],
    ['respect a pause of the user', 60, () => setPausedAt(5, 'user'), [1]],
    ['respect one of the day loop', 60, () => setPausedAt(5, 'dayLoop'), [1]],
  ])('%s', async (_, second, before, expected) => {
    await ingestFixes([at(1)]);
    before();
    await writeActiveMarker(marker());
    vi.setSystemTime(START + second * 1000);
    const app = await startApp({ withoutScreen: true });
    await app.session.ingestFixes([at(second)]);
    expect(journaled()).toEqual(expected);
    expect(app.bus.isRecordingActive()).toBe(app.session.runningSession() !== null);
  });
});
