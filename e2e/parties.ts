import type { Browser, Page } from '@playwright/test';
import { AppOnPhone } from './app';
import { HANDSET } from './handset';

/** Another phone in the same world, its app started for the first time. `prepare` comes before that. */
export async function secondPhone<Prepared = undefined>(
  browser: Browser,
  worldUrl: string,
  prepare?: (page: Page) => Promise<Prepared>,
): Promise<{ app: AppOnPhone; clock: Prepared }> {
  const context = await browser.newContext({ ...HANDSET, locale: 'en-US', permissions: ['camera'] });
  const page = await context.newPage();
  // Several phones on one machine are slow.
  page.setDefaultTimeout(120_000);
  const clock = (await prepare?.(page)) as Prepared;
  const app = new AppOnPhone(page, worldUrl);
  await app.open();
  await app.phone((phone) => phone.setReduceMotion(true));
  return { app, clock };
}

export const openPartySheet = async ({ page }: AppOnPhone): Promise<void> => {
  await page.getByTestId('tab-record').click();
  await page.getByTestId('record-party').click();
};

/** Makes a party and enters it; answers its code. */
export async function foundParty(app: AppOnPhone, name: string): Promise<string> {
  const { page } = app;
  await openPartySheet(app);
  await page.getByTestId('buddy-create').click();
  await page.getByTestId('buddy-created-name').fill(name);
  await page.getByTestId('buddy-created-join').click();
  await page.getByTestId('buddy-leave').waitFor();
  return page.getByTestId('buddy-invite-code').innerText();
}

export async function acceptInvitation({ page }: AppOnPhone, name: string): Promise<void> {
  await page.getByTestId('buddy-invite-name').fill(name);
  await page.getByTestId('buddy-invite-join').click();
  await page.getByTestId('buddy-leave').waitFor();
}

export async function shareFrom(app: AppOnPhone, latitude: number, longitude: number): Promise<void> {
  await app.phone((phone, coords) => phone.place({ coords }), { latitude, longitude, altitude: 640 });
  await app.page.getByTestId('buddy-position-sharing').click();
}
