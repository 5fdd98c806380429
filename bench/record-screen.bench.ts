import type { Browser, Page } from '@playwright/test';
import { CLIMB, REST, RUN, walk } from '@/recording/track/trackFixture';
import { computeStats } from '@/recording/track/trackStats';
import type { Track } from '@/recording/track/trackTypes';
import { AppOnPhone } from '../e2e/app';
import { HANDSET } from '../e2e/handset';
import { startRecording } from '../e2e/recording';
import { inBrowser } from './inBrowser';

const TOURS = 300;
const HOURS = 10;
const FIX_EVERY_S = 3;
const REFRESHES = 30;

/** What one new position costs the record screen late on a long day and after some seasons, and on the first minute of all. */
export default (): Promise<string[]> =>
  inBrowser(async (browser, url) => {
    const firstMinute = await recordingApp(browser, url, 0, 0);
    const lateInTheDay = await recordingApp(browser, url, TOURS, HOURS);
    const fresh = await refreshMs(firstMinute);
    const late = await refreshMs(lateInTheDay);
    return [
      `one refresh after ${HOURS} hours, with ${TOURS} saved tours: ${late.toFixed(1)} ms, ${(late / fresh).toFixed(2)} × that of a new tour`,
    ];
  });

/** The app with so many saved tours, and a tour that has been running for so long. */
async function recordingApp(browser: Browser, url: string, tours: number, hours: number): Promise<Page> {
  const page = await browser.newPage(HANDSET);
  const app = new AppOnPhone(page, url);
  await app.open();
  await page.evaluate(
    async (records) => {
      for (const [i, record] of records.entries()) await window.phone.keyValue.set(`kelvaron.tracks.v1:trk-${i}`, record);
    },
    Array.from({ length: tours }, savedTour),
  );

  await startRecording(app);
  for (let hour = 0; hour < hours; hour++) await page.evaluate(walkForAnHour, FIX_EVERY_S);
  return page;
}

function savedTour(_: unknown, day: number): string {
  const fixes = walk(
    [
      { ...CLIMB, seconds: 6000 },
      { ...REST, seconds: 600 },
      { ...RUN, seconds: 300 },
    ],
    30,
  );
  const startedAt = fixes[0]!.t + day * 86_400_000;
  const tour: Track = {
    id: `trk-${day}`,
    areaId: null,
    areaName: `Day ${day}`,
    startedAt,
    endedAt: startedAt,
    fixes,
    stats: computeStats(fixes),
  };
  return JSON.stringify(tour);
}

async function walkForAnHour(everyS: number): Promise<void> {
  const startMs = Date.now();
  window.moveClockAhead(3_600_000);
  const locations = Array.from({ length: 3600 / everyS }, (_, i) => ({
    coords: { latitude: 42.8 + (i % 600) * 1e-5, longitude: 140.8, altitude: 500 + (i % 600) / 2, accuracy: 5, speed: null, heading: null },
    timestamp: startMs + i * everyS * 1000,
  }));
  await window.phone.deliver({ locations });
}

/** From the position's arrival to the finished layout; the median of some. */
async function refreshMs(page: Page): Promise<number> {
  return page.evaluate(async (refreshes) => {
    const times: number[] = [];
    for (let i = 0; i < refreshes; i++) {
      // More often than this the screen does not look.
      await new Promise((resolve) => setTimeout(resolve, 450));
      const before = performance.now();
      await window.phone.place({ coords: { latitude: 42.81 + i * 1e-5, longitude: 140.8, altitude: 800 + i } });
      document.body.getBoundingClientRect();
      times.push(performance.now() - before);
    }
    return times.sort((a, b) => a - b)[refreshes >> 1]!;
  }, REFRESHES);
}
