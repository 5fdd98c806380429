import { type Browser, chromium } from '@playwright/test';
import { startWorld } from '../e2e/app';
import { BROWSER } from '../e2e/handset';

/** Measures in a browser, beside the world that the app talks to, and ends both. */
export async function inBrowser(measure: (browser: Browser, worldUrl: string) => Promise<string[]>): Promise<string[]> {
  const world = await startWorld();
  const browser = await chromium.launch(BROWSER);
  try {
    return await measure(browser, world.url);
  } finally {
    await browser.close();
    world.process.kill();
  }
}
