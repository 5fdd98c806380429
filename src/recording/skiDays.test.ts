import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { M_PER_DEG_LAT } from '@/core/geo';
import { keyValue } from '@/platform/keyValue';
import type { PhoneLocation } from '@/platform/location';
import { drifted } from '../../sandbox/drift';
import { type AppRun, locationAt, startApp } from './appRun';
import { deleteAllJournalsForAccountDeletion } from './journal/journal';
import { computeStats } from './track/trackStats';

// Ski days as people live them, with places that drift. Whatever happens to the phone, the evening should find a tour that a
// skier would call right.

const HOUR_MS = 3_600_000;
const STEP_S = 15;

/** So many minutes on the way to a place, in metres east and north of the car, and to its height; at rest without them. */
type Leg = { min: number; to?: [east: number, north: number]; ele?: number; silent?: boolean };

let app: AppRun;
let screen: Awaited<ReturnType<AppRun['openScreen']>>;
let at: { east: number; north: number; ele: number };
/** How far the satellites' clock is ahead of the phone's. */
let aheadMs: number;

const open = async () => {
  screen.close();
  app.setInFront(true);
  screen = await app.openScreen();
};
const swipeAway = () => {
  screen.close();
  app.setInFront(false);
};
const kill = async () => {
  app = await startApp({ withoutScreen: true });
};
const batteryDies = async () => {
  app.handset.runningTasks = {};
  await kill();
};

function position(speed: number): PhoneLocation {
  const latitude = 43 + at.north / M_PER_DEG_LAT;
  const longitude = 142 + at.east / M_PER_DEG_LAT / Math.cos((latitude * Math.PI) / 180);
  return locationAt(Date.now() + aheadMs, { ...drifted({ latitude, longitude, altitude: at.ele }, Date.now() / 1000), speed });
}

async function go(...legs: Leg[]): Promise<void> {
  for (const { min, to, ele = at.ele, silent } of legs) {
    const from = at;
    const [east, north] = to ?? [from.east, from.north];
    const steps = (min * 60) / STEP_S;
    const speed = Math.hypot(east - from.east, north - from.north) / (min * 60);
    for (let step = 1; step <= steps; step++) {
      const between = (a: number, b: number) => a + ((b - a) * step) / steps;
      at = { east: between(from.east, east), north: between(from.north, north), ele: between(from.ele, ele) };
      await vi.advanceTimersByTimeAsync(STEP_S * 1000);
      if (!silent) await app.deliver(position(speed));
    }
  }
}

/** Red lights and all. */
const drive = async (to: [east: number, north: number], ele: number) => {
  const from = at;
  for (let part = 1; part <= 4; part++) {
    const between = (a: number, b: number) => a + ((b - a) * part) / 4;
    await go({ min: 8, to: [between(from.east, to[0]), between(from.north, to[1])], ele: between(from.ele, ele) }, { min: 0.5 });
  }
};

/** 900 m up in four hours and down again: 8 km. */
const UP: Leg[] = [
  { min: 3 },
  { min: 90, to: [1200, 1500], ele: 800 },
  { min: 15 },
  { min: 100, to: [2000, 3400], ele: 1300 },
  { min: 15 },
];
const DOWN: Leg[] = [{ min: 9, to: [900, 1800], ele: 800 }, { min: 5 }, { min: 7, to: [0, 0], ele: 400 }, { min: 8 }];
const HOME: Leg = { min: 35, to: [-25_000, -12_000], ele: 150 };
const EVENING: Leg = { min: 150 };
const walkToDinner = (): Leg[] => {
  const { east, north } = at;
  return [{ min: 8, to: [east + 400, north - 350] }, { min: 75 }, { min: 8, to: [east, north] }];
};
/** Ten minutes up by gondola, six down: 600 m. */
const LAP: Leg[] = [{ min: 4 }, { min: 10, to: [1500, 2500], ele: 1000 }, { min: 1 }, { min: 6, to: [50, 60], ele: 400 }];
/** Another 400 m of climbing, 10 km from the first car park. */
const NEXT_TOUR: Leg[] = [
  { min: 15, to: [9000, 4000], ele: 500 },
  { min: 10 },
  { min: 60, to: [10_000, 4800], ele: 900 },
  { min: 10 },
  { min: 5, to: [9000, 4000], ele: 500 },
  { min: 8 },
];

beforeEach(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.useFakeTimers({ now: Date.parse('2026-01-12T08:00+09:00') });
  await keyValue.removeMany(await keyValue.keys());
  deleteAllJournalsForAccountDeletion();
  app = await startApp();
  app.handset.permissions = { location: 'granted', notifications: 'granted' };
  app.handset.runningTasks = {};
  aheadMs = 0;
  at = { east: 0, north: 0, ele: 400 };
  screen = await app.openScreen();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const TOUR = { km: 8, ascentM: 900, hours: 4.2 };

test.each<[string, () => unknown, Partial<typeof TOUR>?]>([
  ['back at the car, finished by hand', () => go(...UP, ...DOWN)],
  ['drove home without a thought of the phone', () => go(...UP, ...DOWN, HOME, EVENING)],
  [
    'recorded from the hotel on, half an hour before the drive',
    async () => {
      at = { east: 14_000, north: 9000, ele: 250 };
      await go({ min: 25 });
      await drive([0, 0], 400);
      await go(...UP, ...DOWN);
    },
  ],
  [
    'drove home down a steep narrow road',
    async () => {
      await go(...UP, ...DOWN, { min: 20, to: [-8000, -4000], ele: -300 });
      await drive([-30_000, -8000], -350);
    },
  ],
  [
    'rode lifts, had lunch at the car and went on',
    () => go(...LAP, ...LAP, { min: 40 }, ...LAP, ...LAP, { min: 5 }),
    { km: 23, ascentM: 2400, hours: 1.7 },
  ],
  [
    'no signal in the gorge, then up by gondola and on from there',
    () => go({ min: 12, to: [2000, 2200], ele: 1000, silent: true }, { min: 60, to: [2600, 3400], ele: 1300 }, ...DOWN),
    { km: 5.7, ascentM: 300, hours: 1.5 },
  ],
  [
    'swiped the app away at the hotel, went to dinner and to bed',
    async () => {
      await go(...UP, ...DOWN);
      swipeAway();
      await go(EVENING, ...walkToDinner(), EVENING);
    },
    { km: 9.1, hours: 5.9 },
  ],
  [
    'killed on the summit, drove home, went to dinner there',
    async () => {
      await go(...UP);
      await kill();
      await go(...DOWN, HOME, EVENING, ...walkToDinner(), EVENING);
    },
  ],
  [
    'drove on to a second tour while the app was killed, and home after it',
    async () => {
      await go(...UP);
      await kill();
      await go(...DOWN, ...NEXT_TOUR, HOME, EVENING);
    },
    { km: 10.6, ascentM: 1300, hours: 5.8 },
  ],
  [
    'forgot it all until the next morning',
    async () => {
      await go(...UP, ...DOWN);
      swipeAway();
      await go(HOME, { min: 14 * 60 });
    },
  ],
  [
    'with a phone that is three hours fast, and killed',
    async () => {
      aheadMs = -3 * HOUR_MS;
      await go(...UP);
      await kill();
      await go(...DOWN);
    },
  ],
  [
    'with a phone that is a day slow',
    async () => {
      aheadMs = 24 * HOUR_MS;
      await go(...UP, ...DOWN);
    },
  ],
  [
    'with places from another time now and then',
    async () => {
      for (const leg of [...UP, ...DOWN]) {
        await go(leg);
        for (const hours of [24, 1, -1]) await app.deliver({ ...position(1), timestamp: Date.now() + hours * HOUR_MS });
      }
    },
  ],
  [
    'until the battery died on the summit',
    async () => {
      await go(...UP);
      await batteryDies();
      await go({ min: 300, silent: true });
    },
    { km: 4, hours: 3.7 },
  ],
])('%s', async (_, day, expected) => {
  await screen.tour().start('ski-tour', { myStart: null, parking: null });
  await day();
  await open();
  await vi.advanceTimersByTimeAsync(2000);
  const { autoFinished, recording, recoveries, stop, saveRecovery } = screen.tour();
  const finished = autoFinished ?? (recording ? await stop() : await saveRecovery(recoveries[0]!.path));
  const { distanceM, ascentM, durationS } = computeStats(finished!.fixes);
  const right = { ...TOUR, ...expected };
  for (const ratio of [distanceM / 1000 / right.km, ascentM / right.ascentM, durationS / 3600 / right.hours]) {
    expect(Math.abs(ratio - 1)).toBeLessThan(0.15);
  }
});
