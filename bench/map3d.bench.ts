import type { Page } from '@playwright/test';
import { AppOnPhone } from '../e2e/app';
import { HANDSET } from '../e2e/handset';
import { countPictures, logged, MOUNTAIN_DRAWN, swipe } from '../e2e/map3d';
import { browserScript } from './browserScript';
import { inBrowser } from './inBrowser';

const FRAMES = 20;
const REST_S = 10;
const PEAKS = ['annupuri', 'yotei'];

/** The mountain in 3D against its bare mesh: the first picture and those under a finger; at rest; and what peaks leave behind. */
export default (): Promise<string[]> =>
  inBrowser(async (browser, url) => {
    const page = await browser.newPage({ ...HANDSET, reducedMotion: 'reduce' });
    const pictures = await countPictures(page);
    const drawn = logged(page, MOUNTAIN_DRAWN);
    await new AppOnPhone(page, url).open({ in3d: true });
    await drawn;
    await page.addScriptTag({ content: await browserScript('map3d.browser.ts') });
    // The first touch ends the slow turn of a new view.
    await swipe(page, [{ from: [100, 400], to: [120, 400] }]);
    await still(page, pictures);

    const before = await pictures();
    await page.waitForTimeout(REST_S * 1000);
    const atRest = (await pictures()) - before;

    const startedAt = Date.now();
    const drawnBefore = await pictures();
    await swipe(page, [{ from: [60, 400], to: [300, 400] }], FRAMES);
    await still(page, pictures);
    const frameMs = (Date.now() - startedAt - STILL_MS) / ((await pictures()) - drawnBefore);

    await page.getByTestId('tab-my').click();
    const again = logged(page, MOUNTAIN_DRAWN);
    const pressedAt = Date.now();
    await page.getByTestId('tab-map').click();
    await again;
    const firstMs = Date.now() - pressedAt;
    await page.getByTestId('tab-my').click();
    const bare = await page.evaluate((frames) => window.timeBareMesh(frames), FRAMES);
    await page.getByTestId('tab-map').click();

    const afterTwo = await memoryAfter(page, 2);
    const afterTwenty = await memoryAfter(page, 18);
    return [
      `first picture: ${firstMs} ms, ${(firstMs / bare.firstMs).toFixed(2)} × the bare mesh`,
      `a picture while turning: ${frameMs.toFixed(0)} ms, ${(frameMs / bare.frameMs).toFixed(2)} × the bare mesh`,
      `pictures in ${REST_S} s at rest: ${atRest}`,
      `memory after 20 changes of peak: ${afterTwenty.toFixed(0)} MB, after 2: ${afterTwo.toFixed(0)} MB`,
    ];
  });

const STILL_MS = 500;

async function still(page: Page, pictures: () => Promise<number>): Promise<void> {
  for (let last = -1, now = await pictures(); now !== last; ) {
    last = now;
    await page.waitForTimeout(STILL_MS);
    now = await pictures();
  }
}

/** What the page holds after some more changes of peak, in megabytes. */
async function memoryAfter(page: Page, changes: number): Promise<number> {
  for (let change = 0; change < changes; change++) {
    const drawn = logged(page, MOUNTAIN_DRAWN);
    await page.getByTestId('map-peak-chip').click();
    await page.getByTestId(`map-peak-${PEAKS[change % PEAKS.length]}`).click();
    await drawn;
  }
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const usage = (await session.send('Runtime.getHeapUsage')) as { usedSize: number; backingStorageSize?: number };
  return (usage.usedSize + (usage.backingStorageSize ?? 0)) / 1_048_576;
}
