import type { Browser, Page } from '@playwright/test';
import { CLIMB, REST, RUN, walk } from '@/recording/track/trackFixture';
import { computeStats } from '@/recording/track/trackStats';
import type { Track } from '@/recording/track/trackTypes';
import { AppOnPhone } from '../e2e/app';
import { HANDSET } from '../e2e/handset';
import { foundParty } from '../e2e/parties';
import { startRecording } from '../e2e/recording';
import { vendorClient } from '../sandbox/backend/vendorClient';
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
    const alone = await busyShare(lateInTheDay);
    await meetSeven(lateInTheDay, url);
    const together = await refreshMs(lateInTheDay);
    return [
      `one refresh after ${HOURS} hours, with ${TOURS} saved tours: ${late.toFixed(1)} ms, ${(late / fresh).toFixed(2)} × that of a new tour`,
      `the same in a party of eight: ${together.toFixed(1)} ms, ${(together / late).toFixed(2)} × that without`,
      `scripts and layout: ${percent(await busyShare(lateInTheDay))} of the time in a party of eight, ${percent(alone)} without`,
    ];
  });

const percent = (share: number): string => `${(share * 100).toFixed(1)} %`;

const WATCHED_S = 20;

/** How much of the time the page computes rather than waits, while the phone gets a position every three seconds. */
async function busyShare(page: Page): Promise<number> {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Performance.enable');
  const busyS = async () => {
    const { metrics } = await browser.send('Performance.getMetrics');
    const of = (name: string) => metrics.find((metric) => metric.name === name)!.value;
    return of('ScriptDuration') + of('LayoutDuration') + of('RecalcStyleDuration');
  };
  const before = await busyS();
  for (let second = 0; second < WATCHED_S; second += FIX_EVERY_S) {
    await page.evaluate((second) => window.phone.place({ coords: { latitude: 42.82 + second * 1e-5, longitude: 140.8 } }), second);
    await page.waitForTimeout(FIX_EVERY_S * 1000);
  }
  return ((await busyS()) - before) / WATCHED_S;
}

/** Each of seven others walks on, and says so as often as a phone does. */
async function meetSeven(page: Page, worldUrl: string): Promise<void> {
  const code = await foundParty(new AppOnPhone(page, worldUrl), 'Aki');
  await page.getByTestId('buddy-position-sharing').click();
  for (let i = 0; i < 7; i++) {
    const phone = vendorClient(worldUrl);
    const { data: account } = await phone.auth.signInAnonymously();
    const { data: parties } = await phone.rpc('buddy_lookup_group_v2', { p_code: code });
    const channel = phone.channel(`buddy:${parties[0].id}`, { config: { presence: { key: account.user!.id } } });
    await new Promise((resolve) => channel.subscribe(resolve));
    let steps = 0;
    const walkOn = () => channel.track({ name: `Friend ${i}`, lat: 42.8201 + i * 1e-4, lon: 140.8 + ++steps * 1e-5, ts: Date.now() });
    void walkOn();
    setInterval(walkOn, 10_000);
  }
  await page.getByTestId('buddy-sheet').getByText('Party · 8').waitFor();
  await page.getByTestId('buddy-close').click();
}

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
