import type { Page, Request } from '@playwright/test';

const STEP_S = 10;

/**
 * The phone's clock in the hands of a test. A long time passes in steps, and each waits until what it set off is stored and
 * answered: in one jump every time limit would run out on work that had no chance to finish.
 */
export class PhoneClock {
  private readonly underWay = new Set<Request>();

  private constructor(private readonly page: Page) {
    page.on('request', (request) => this.underWay.add(request));
    page.on('requestfinished', (request) => this.underWay.delete(request));
    page.on('requestfailed', (request) => this.underWay.delete(request));
  }

  /** To be called before the app is opened. */
  static async takeOver(page: Page): Promise<PhoneClock> {
    await page.clock.install();
    return new PhoneClock(page);
  }

  async pass(seconds: number): Promise<void> {
    for (let left = seconds; left > 0; left -= STEP_S) {
      await this.page.clock.runFor(Math.min(left, STEP_S) * 1000);
      await this.settle();
    }
  }

  private async settle(): Promise<void> {
    await this.page.evaluate(storageIsIdle);
    while (this.underWay.size > 0) await new Promise((resolve) => setTimeout(resolve, 5));
  }
}

/** A transaction over everything stored starts when all earlier ones are done. */
async function storageIsIdle(): Promise<void> {
  const database = await new Promise<IDBDatabase>((resolve, reject) => {
    const opening = indexedDB.open('kelvaron');
    opening.onsuccess = () => resolve(opening.result);
    opening.onerror = () => reject(opening.error);
  });
  await new Promise((resolve) => {
    database.transaction([...database.objectStoreNames], 'readwrite').oncomplete = resolve;
  });
  database.close();
}
