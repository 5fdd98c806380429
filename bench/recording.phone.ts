import './browserGlobals';
import { app } from '@/platform/handset.web';
import { TourCaptureController } from '@/recording/onScreen/tourCaptureController';
import { CLIMB, RUN, walk } from '@/recording/track/trackFixture';

declare function print(line: string): void;

const SAMPLE = 1200;
const lap = [
  { ...CLIMB, seconds: 6600 },
  { ...RUN, seconds: 600 },
];
const fixes = walk([lap, lap, lap, lap, lap, lap, lap, lap].flat());

const stopwatch = Date.now;
let nowMs = fixes[0]!.t;
Date.now = () => nowMs;
const never = () => 0;
Object.assign(globalThis, { setTimeout: never, clearTimeout: never, setInterval: never, clearInterval: never });

async function openScreen() {
  const controller = new TourCaptureController();
  const close = controller.mount();
  while (!controller.view.get().ready) await null;
  return { close, tour: controller.view.get };
}

/** Milliseconds a location, from the system's delivery to journal, day loop, figures and screen. */
async function record(from: number, to: number): Promise<number> {
  const deliver = app.taskBodies.get('kelvaron-bg-location')!;
  const start = stopwatch();
  for (const { lat, lon, ele = null, t } of fixes.slice(from, to)) {
    nowMs = t;
    await deliver({
      locations: [{ timestamp: t, coords: { latitude: lat, longitude: lon, altitude: ele, accuracy: 5, speed: 1, heading: null } }],
    });
  }
  return (stopwatch() - start) / (to - from);
}

async function main(): Promise<void> {
  const plainStart = stopwatch();
  for (const fix of fixes) JSON.stringify(fix);
  const plainMs = (stopwatch() - plainStart) / fixes.length;
  const ratio = (ms: number) => `${(ms / plainMs).toFixed(1)} ×`;
  print(`1 × is a bare JSON.stringify of one fix (${plainMs.toFixed(4)} ms)`);

  const screen = await openScreen();
  await screen.tour().start('ski-tour', { myStart: fixes[0]!, parking: null });
  print(`one location in the first hour: ${ratio(await record(1, SAMPLE))}`);
  await record(SAMPLE, fixes.length - SAMPLE);
  print(`one location in the sixteenth hour: ${ratio(await record(fixes.length - SAMPLE, fixes.length))}`);

  screen.close();
  const start = stopwatch();
  const { tour } = await openScreen();
  print(`opening the screen on that recording: ${ratio((stopwatch() - start) / tour().acc.n)} for each of its ${tour().acc.n} fixes`);
}

main();
