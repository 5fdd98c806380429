import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { failOnce, setStorageFull } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import type { PhoneLocation } from '@/platform/location';
import { type AppRun, locationAt, startApp } from './appRun';
import type { FinishedRecording } from './finishedRecording';
import { METRES_A_DEGREE } from './track/trackFixture';
import { computeStats } from './track/trackStats';
import type { Track } from './track/trackTypes';

const START = Date.UTC(2026, 0, 10, 22, 30);
const STEP_S = 15;

/** Minutes at an even pace; `groundMs` away from the car, `vertMs` upwards, both in m/s. */
const DAY: [minutes: number, groundMs: number, vertMs: number][] = [
  [90, 0.6, 0.13], // climb
  [15, 0, 0], // lunch
  [5, -8, -2], // first run
  [45, 0.8, 0.2], // climb again
  [8, 0, 0],
  [7, -7.4, -1.9], // back to the car
  [6, 0, 0], // boots off
  [40, 14, 0], // home
];
const minutesOf = (legs: typeof DAY) => legs.reduce((sum, [minutes]) => sum + minutes, 0);
const DAY_MIN = minutesOf(DAY);
/** Nothing is received in the gorge. */
const NO_SIGNAL_MIN = [60, 72] as const;

function walk(): PhoneLocation[] {
  const places: PhoneLocation[] = [];
  let awayM = 0;
  let altitude = 600;
  let second = 0;
  for (const [minutes, groundMs, vertMs] of DAY) {
    for (const end = second + minutes * 60; second < end; ) {
      second += STEP_S;
      awayM += groundMs * STEP_S;
      altitude += vertMs * STEP_S;
      const minute = second / 60;
      if (minute > NO_SIGNAL_MIN[0] && minute < NO_SIGNAL_MIN[1]) continue;
      const latitude = 43 + awayM / METRES_A_DEGREE;
      places.push(locationAt(START + second * 1000, { latitude, altitude, speed: Math.abs(groundMs) }));
    }
  }
  return places;
}

const places = walk();
const homewardMs = START + minutesOf(DAY.slice(0, -1)) * 60_000;
const tour = places.filter(({ timestamp }) => timestamp <= homewardMs);

/** As the record screen does it. */
async function keep(app: AppRun, { fixes, startedAtMs, activity, endReason, timeline }: FinishedRecording): Promise<boolean> {
  const track: Track = {
    id: app.logbook.newTrackId(startedAtMs),
    areaId: null,
    areaName: null,
    activity,
    startedAt: fixes[0]!.t,
    endedAt: fixes.at(-1)!.t,
    fixes,
    stats: computeStats(fixes),
    endReason,
    timeline,
  };
  return app.logbook.saveTrack(track);
}

type Screen = Awaited<ReturnType<AppRun['openScreen']>>;

/** Brings the tour into the logbook in the evening, whatever became of its recording. */
async function bringHome(app: AppRun, { tour }: Screen): Promise<Track[]> {
  await vi.advanceTimersByTimeAsync(11 * 60_000);
  const finished = tour().autoFinished ?? (tour().recording ? await tour().stop() : await tour().saveRecovery(tour().recoveries[0]!.path));
  if (!(await keep(app, finished!))) {
    // The phone was full. There is room now, and the journal still has it all.
    setStorageFull(false);
    await tour().refreshRecoveries();
    expect(await keep(app, await tour().saveRecovery(finished!.path))).toBe(true);
  }
  expect(await tour().finalize(finished!.path)).toBe(true);
  await tour().refreshRecoveries();
  expect(tour().recoveries).toEqual([]);
  return app.logbook.listTracks();
}

/** Lives through the day. At the given minutes the system kills the app, and starts it again only to deliver locations. */
async function live({ killedAt = [], onPlace }: { killedAt?: number[]; onPlace?: (minute: number) => unknown } = {}): Promise<Track[]> {
  let app = await startApp();
  let screen: Screen | null = await app.openScreen();
  expect(await screen.tour().start('ski-tour', { myStart: null, parking: null })).toBe(true);
  const kills = [...killedAt];
  for (const place of places) {
    await vi.advanceTimersByTimeAsync(place.timestamp - Date.now());
    const minute = (place.timestamp - START) / 60_000;
    if (minute >= (kills[0] ?? Number.POSITIVE_INFINITY)) {
      kills.shift();
      app = await startApp({ withoutScreen: true });
      screen = null;
    }
    onPlace?.(minute);
    await app.deliver(place);
  }
  app.setInFront(true);
  return bringHome(app, screen ?? (await app.openScreen()));
}

const expected = tour.map(({ timestamp, coords }) => [timestamp, coords.latitude, coords.altitude]);

function expectWholeTour([track, ...others]: Track[]): void {
  expect(others).toEqual([]);
  expect(track?.fixes.map(({ lat, t, ele }) => [t, lat, ele])).toEqual(expected);
  expect(track?.endReason).toBe('auto_vehicle');
}

beforeEach(async () => {
  vi.useFakeTimers({ now: START });
  await keyValue.removeMany(await keyValue.keys());
});
afterEach(() => {
  setStorageFull(false);
  vi.useRealTimers();
});

describe('a day on the mountain ends as the same complete track', () => {
  const moments = Array.from({ length: 20 }, (_, i) => 5 + i * 11);

  const breaks = ([track]: Track[]) => track?.fixes.filter(({ segmentStart }) => segmentStart).length;

  test('with the screen open all day', async () => {
    const tracks = await live();
    expectWholeTour(tracks);
    expect(breaks(tracks)).toBe(0);
  });

  test('with the app killed twenty times', async () => {
    const tracks = await live({ killedAt: moments });
    expectWholeTour(tracks);
    expect(breaks(tracks)).toBe(moments.filter((minute) => START + minute * 60_000 < homewardMs).length);
  });

  test.each(moments)('with the app killed once, after %i minutes', async (minute) => {
    expectWholeTour(await live({ killedAt: [minute] }));
  });

  test('when a write to the journal fails now and then', async () => {
    const tracks = await live({ onPlace: (minute) => minute % 10 === 0 && failOnce('files.appendText') });
    expectWholeTour(tracks);
    expect(breaks(tracks)).toBe(0);
  });

  test('when the store is nearly full', async () => {
    const onPlace = (minute: number) => {
      if (minute > 30 && minute < 50) failOnce('files.appendText');
      if (minute === DAY_MIN) failOnce('keyValue.set');
    };
    failOnce('keyValue.set');
    expectWholeTour(await live({ killedAt: [5, 80, 120], onPlace }));
  });

  test.each([
    ['from the first place on', 0, 60],
    ['for an hour', 100, 160],
    ['until the tour is saved', 150, DAY_MIN + 1],
    ['all day', 0, DAY_MIN + 1],
  ])('with a phone that is full %s', async (_, from, to) => {
    const tracks = await live({ onPlace: (minute) => setStorageFull(minute >= from && minute < to) });
    expectWholeTour(tracks);
    expect(breaks(tracks)).toBe(0);
  });
});
