import type { Page } from '@playwright/test';
import { AppOnPhone } from '../e2e/app';
import { HANDSET } from '../e2e/handset';
import { browserScript } from './browserScript';
import { inBrowser } from './inBrowser';
import { median } from './median';

const ROUNDS = 14;

/** From the press on the Map tab to the first full picture of a peak, against the renderer alone with the same style. */
export default (): Promise<string[]> =>
  inBrowser(async (browser, url) => {
    const page = await browser.newPage(HANDSET);
    await new AppOnPhone(page, url).open();
    await page.getByTestId('map-2d-route-hint').waitFor();
    await page.addScriptTag({ content: await browserScript('map.browser.ts') });
    const times = await compare(page);
    const [app, bare] = [median(times.map(({ appMs }) => appMs)), median(times.map(({ bareMs }) => bareMs))];
    return [`first full picture: ${app.toFixed(0)} ms, ${(app / bare).toFixed(2)} × the renderer alone`];
  });

/** Each comes first in every other round, for the second finds the tiles in the browser's memory. The first rounds warm up. */
async function compare(page: Page): Promise<{ appMs: number; bareMs: number }[]> {
  const times = [];
  for (let round = 0; round < ROUNDS; round++) {
    await page.getByTestId('tab-my').click();
    const bareFirst = round % 2 === 0 && (await page.evaluate(() => window.timeBareMap()));
    const appMs = await page.evaluate(() => window.timeMapTab());
    await page.getByTestId('tab-my').click();
    const bareMs = bareFirst || (await page.evaluate(() => window.timeBareMap()));
    times.push({ appMs, bareMs });
  }
  return times.slice(2);
}
