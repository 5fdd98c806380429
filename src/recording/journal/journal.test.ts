import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { failOnce, setStorageFull } from '@/platform/faults';
import { files } from '@/platform/files';
import { recoveryActions, scanUnfinished, selectRecovery } from '../unfinished/recovery';
import {
  appendToJournal,
  deleteAllJournalsForAccountDeletion,
  deleteJournal,
  isWritten,
  journalPath,
  openJournal,
  readJournal,
  releaseJournal,
} from './journal';
import { capturesTimestamp, crossedPause, type JournalFixRow, type JournalHeader, parseJournalText } from './journalText';

const START = Date.UTC(2026, 0, 10, 0, 0, 0);
const header = (startedAtMs = START): JournalHeader => ({
  v: 1,
  kind: 'header',
  id: `tour-${startedAtMs}`,
  activity: 'ski-tour',
  startedAt: new Date(startedAtMs).toISOString(),
  startedAtMs,
});
const row = (t: number, more: Partial<JournalFixRow> = {}): JournalFixRow => ({
  kind: 'fix',
  t,
  lat: 43.5,
  lon: 142.8,
  alt: 900,
  speed: 1,
  heading: null,
  acc: 5,
  ...more,
});
const state = (paused: boolean, second: number) => ({ kind: 'state' as const, paused, atMs: START + second * 1000 });

beforeEach(() => deleteAllJournalsForAccountDeletion());
afterEach(() => setStorageFull(false));

describe('reading a journal', () => {
  const parse = (...lines: (object | string)[]) =>
    parseJournalText(lines.map((line) => (typeof line === 'string' ? line : JSON.stringify(line))).join('\n'));
  const breaks = (...lines: (object | string)[]) => parse(header(), ...lines)?.fixes.map(({ t, segmentStart }) => (segmentStart ? -t : t));

  test('a header alone is a recording that has just begun', () => {
    expect(parse(header())).toEqual({
      header: header(),
      fixes: [],
      pausedBy: null,
      resumedAtMs: 0,
      segmentPending: false,
      pauses: [],
      timeline: [],
      continuedMs: 0,
    });
  });

  test('without a valid header there is nothing to date', () => {
    expect(parse('{"kind":"hea', header(), row(1))?.fixes).toHaveLength(1);
    expect(parse({ ...header(), startedAtMs: 0 }, header(), row(1))).toBeNull();
    expect(parse(row(1))).toBeNull();
  });

  // A negative time stands for a fix that starts a segment.
  test.each<[string, (object | string)[], number[]]>([
    ['a line cut short costs itself and breaks the track', [row(1), '{"kind":"fix","t":2,"la', '', row(3), row(4)], [1, -3, 4]],
    ['a place that is none counts as damage', [row(1), row(2, { lat: 91 }), row(3), row(4, { lon: null as never }), row(5)], [1, -3, -5]],
    ['a batch written twice is read once', [row(1), row(2), row(1), row(2), row(3)], [1, 2, 3]],
    ['lines of later versions are passed over', [row(1), { kind: 'weather' }, '5', 'null', row(2)], [1, 2]],
    ['a resume breaks the track once its time has come', [row(1), state(true, 2), state(false, 5), row(4), row(5), row(6)], [1, 4, -5, 6]],
  ])('%s', (_, lines, expected) => {
    expect(breaks(...lines)).toEqual(expected);
  });

  test('the later copy of an event counts', () => {
    const end = { ts: START + 5, kind: 'auto_end', trimAt: START };
    const timeline = parse(header(), { kind: 'timeline', ev: end }, { kind: 'timeline', ev: { ...end, undone: true } })?.timeline;
    expect(timeline).toEqual([{ ...end, undone: true }]);
  });

  test('an end counts until the recording is taken up again', () => {
    const end = { kind: 'end', endReason: 'auto_vehicle', trimAt: START + 9, atMs: START + 10 };
    expect(parse(header(), end, { ...end, endReason: 'tired' })).toMatchObject({ endReason: 'auto_vehicle', trimAt: START + 9 });
    expect(parse(header(), end, state(false, 20))).not.toHaveProperty('endReason');
  });
});

test('a time belongs to the recording when it is new and no pause covers it', () => {
  const pauses = [
    { startMs: 10, endMs: 20 },
    { startMs: 30, endMs: null },
  ];
  expect([9, 10, 19, 20, 29, 30, Number.NaN].map((ms) => capturesTimestamp(pauses, ms, 5))).toEqual([
    true,
    false,
    false,
    true,
    true,
    false,
    false,
  ]);
  expect(capturesTimestamp(pauses, 5, 5)).toBe(false);
  expect([crossedPause(pauses, 5, 20), crossedPause(pauses, 5, 19), crossedPause(pauses, 20, 40)]).toEqual([true, false, false]);
});

describe('writing a journal', () => {
  test('what was written is read back', () => {
    const path = openJournal(header());
    appendToJournal([row(1), row(2)]);
    appendToJournal([state(true, 3), { kind: 'timeline', ev: { ts: START, kind: 'started' } }]);
    expect(path).toBe(journalPath(`active-tour-${START}.jsonl`));
    expect(readJournal(path)).toMatchObject({ fixes: [row(1), row(2)], pausedBy: 'user', timeline: [{ kind: 'started' }] });
  });

  test('what a full phone has no room for is read all the same, and written as soon as anything can be', () => {
    const path = openJournal(header());
    appendToJournal([row(1)]);
    setStorageFull(true);
    appendToJournal([row(2), state(true, 3)]);
    appendToJournal([state(false, 5), row(6)]);
    releaseJournal(path);
    const onFullPhone = readJournal(path);
    expect(onFullPhone?.fixes.map(({ t }) => t)).toEqual([1, 2, 6]);
    expect([isWritten(path), parseJournalText(files.readText(path))?.fixes.length]).toEqual([false, 1]);

    setStorageFull(false);
    openJournal(header(START + 60_000));
    appendToJournal([row(1)]);
    expect([isWritten(path), parseJournalText(files.readText(path)), readJournal(path)]).toEqual([true, onFullPhone, onFullPhone]);
  });

  test('what waits is written bit by bit when a full phone finds a little room now and then', () => {
    const path = openJournal(header());
    const { appendText } = files;
    let freeBytes = 0;
    const writing = vi.spyOn(files, 'appendText').mockImplementation((to, text) => {
      appendText(to, text.slice(0, freeBytes));
      freeBytes -= Math.min(freeBytes, text.length);
      if (freeBytes === 0) throw new Error('no space left');
    });
    for (let t = 1; t <= 1200; t++) {
      if (t > 1000) freeBytes = 10_000;
      appendToJournal([row(t)]);
    }
    writing.mockRestore();
    expect([isWritten(path), parseJournalText(files.readText(path))?.fixes.length]).toEqual([true, 1200]);
  });

  test('a write that breaks off half-way and is repeated changes nothing but a segment', () => {
    const path = openJournal(header());
    const { appendText } = files;
    vi.spyOn(files, 'appendText').mockImplementationOnce((to, text) => {
      appendText(to, text.slice(0, text.indexOf('"t":7')));
      throw new Error('no space left');
    });
    appendToJournal([row(1), state(true, 2), state(false, 5), row(6), row(7)]);
    appendToJournal([state(true, 8), state(false, 9), row(10)]);
    expect(readJournal(path)).toMatchObject({
      fixes: [{ t: 1 }, { t: 6, segmentStart: true }, { t: 7, segmentStart: true }, { t: 10, segmentStart: true }],
      pausedBy: null,
    });
    expect(capturesTimestamp(readJournal(path)!.pauses, START + 11_000, START + 10_000)).toBe(true);
  });

  test('a phone without room for the first line keeps no file', () => {
    vi.spyOn(files, 'writeText').mockImplementationOnce((path) => {
      files.appendText(path, '');
      throw new Error('no space left');
    });
    expect(() => openJournal(header())).toThrow('no space left');
    expect(files.exists(journalPath(`active-tour-${START}.jsonl`))).toBe(false);
  });

  test('the live journal cannot be deleted, any other is gone afterwards', async () => {
    const path = openJournal(header());
    await expect(deleteJournal(path)).rejects.toThrow('Cannot delete the live recording journal');
    releaseJournal(path);
    failOnce('files.delete', 'busy');
    await expect(deleteJournal(path)).rejects.toThrow('busy');
    await deleteJournal(path);
    await deleteJournal(path);
    expect(files.exists(path)).toBe(false);
  });
});

describe('unfinished recordings', () => {
  test('there are none on a new phone', async () => {
    expect(await scanUnfinished()).toEqual({ items: [], failed: false });
    failOnce('files.list');
    files.makeDir(journalPath('.'));
    expect(await scanUnfinished()).toEqual({ items: [], failed: true });
  });

  test('the newest comes first, damaged ones last, the running one not at all', async () => {
    const hour = 3_600_000;
    const eight = openJournal(header(START + 8 * hour));
    appendToJournal([row(1)]);
    const nine = openJournal(header(START + 9 * hour));
    const running = openJournal(header(START + 10 * hour));
    const damaged = journalPath('active-tour-1.jsonl');
    files.writeText(damaged, '{"kind":"he');

    const { items } = await scanUnfinished([running, null]);
    expect(items.map(({ path }) => path)).toEqual([nine, eight, damaged]);
    expect(items[2]).toMatchObject({ status: 'unreadable', reason: 'damaged', sizeBytes: 11 });
    // The older one has been going on for more than 16 hours.
    vi.setSystemTime(START + 24.5 * hour);
    const actions = items.map(recoveryActions);
    vi.useRealTimers();
    expect(actions).toEqual([
      { canResume: true, canSave: false },
      { canResume: false, canSave: true },
      { canResume: false, canSave: false },
    ]);
    expect([selectRecovery(items, eight), selectRecovery(items, null), selectRecovery([], null)]).toEqual([items[1], items[0], null]);
  });
});
