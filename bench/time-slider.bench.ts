import type { Page } from '@playwright/test';
import { AppOnPhone, mapShown } from '../e2e/app';
import { HANDSET } from '../e2e/handset';
import { swipe } from '../e2e/map3d';
import { inBrowser } from './inBrowser';

const SLOWED = 4;
const MOVES = 90;
const REST_MS = 1500;
const MAP_SETTLES_MS = 5000;

/** The screen's frames while a finger moves the forecast's time slider, against those of the same screen at rest. */
export default (): Promise<string[]> =>
  inBrowser(async (browser, url) => {
    const page = await browser.newPage({ ...HANDSET, reducedMotion: 'reduce' });
    const app = new AppOnPhone(page, url);
    await app.open();
    await mapShown(app);
    await page.waitForTimeout(MAP_SETTLES_MS);
    await page.getByTestId('map-pill-cloud').click();
    const { x, y, width } = (await page.getByTestId('map-cloud-time').boundingBox())!;
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
    const resting = await framesWhile(page, () => page.waitForTimeout(REST_MS));
    const moving = await framesWhile(page, () => swipe(page, [{ from: [x + 5, y + 12], to: [x + width - 5, y + 12] }], MOVES));
    return [
      `a frame while the slider moves, CPU slowed ${SLOWED} times: ${moving.median.toFixed(0)} ms, nine in ten under ${moving.most.toFixed(0)} ms`,
      `at rest: ${resting.median.toFixed(0)} ms, nine in ten under ${resting.most.toFixed(0)} ms`,
    ];
  });

async function framesWhile(page: Page, act: () => Promise<void>): Promise<{ median: number; most: number }> {
  // As a text, which the bundler leaves as it is.
  await page.evaluate(`(() => {
    const times = (window.frameTimes = []);
    const note = (ms) => {
      times.push(ms);
      requestAnimationFrame(note);
    };
    requestAnimationFrame(note);
  })()`);
  await act();
  const times = await page.evaluate<number[]>('frameTimes');
  const gaps = times
    .slice(1)
    .map((ms, i) => ms - times[i]!)
    .sort((a, b) => a - b);
  return { median: gaps[Math.floor(gaps.length / 2)]!, most: gaps[Math.floor(gaps.length * 0.9)]! };
}
