import type { Page } from '@playwright/test';

type Finger = readonly [x: number, y: number];

/** Moves fingers over the screen, each from where it begins to where it ends. */
export async function swipe(page: Page, ways: readonly { from: Finger; to: Finger }[], steps = 8): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', share: number) => {
    const touchPoints = ways.map(({ from, to }, id) => ({
      id,
      x: from[0] + (to[0] - from[0]) * share,
      y: from[1] + (to[1] - from[1]) * share,
    }));
    return session.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : touchPoints });
  };
  await touch('touchStart', 0);
  for (let step = 1; step <= steps; step++) await touch('touchMove', step / steps);
  await touch('touchEnd', 1);
  await session.detach();
}

/** To be called before the app starts; the returned function then says how many pictures it has drawn in 3D. */
export async function countPictures(page: Page): Promise<() => Promise<number>> {
  await page.addInitScript(() => {
    const counter = Object.assign(window, { pictures: 0 });
    const { clear } = WebGL2RenderingContext.prototype;
    WebGL2RenderingContext.prototype.clear = function (mask) {
      counter.pictures++;
      clear.call(this, mask);
    };
  });
  return () => page.evaluate(() => (window as unknown as { pictures: number }).pictures);
}

/** Resolves with the next line of the app's log that begins like this. */
export const logged = async (page: Page, start: string): Promise<string> =>
  (await page.waitForEvent('console', { predicate: (line) => line.text().startsWith(start) })).text();

export const MOUNTAIN_DRAWN = '[judge] map-first-frame';
