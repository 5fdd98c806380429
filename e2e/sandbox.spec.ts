import { expect, test } from './app';

test('the app meets the sandbox under the true addresses, also after a hard reload, and nobody without signal', async ({ app, page }) => {
  const ask = () =>
    page.evaluate(async () => {
      const reply = await fetch('https://kelvaron.example/opsmap/style-preset.json').catch(() => null);
      return reply && [reply.url, (await reply.json()).v];
    });
  await app.open({ firstRun: true });
  expect(await ask()).toEqual(['https://kelvaron.example/opsmap/style-preset.json', 2]);

  const browser = await page.context().newCDPSession(page);
  await Promise.all([page.waitForEvent('load'), browser.send('Page.reload', { ignoreCache: true })]);
  await page.waitForFunction('window.phone');
  expect(await ask()).not.toBeNull();

  await app.world({ signal: false });
  expect(await ask()).toBeNull();
  await app.world({ signal: true });
});

test.describe('on a large screen', () => {
  test.use({ viewport: { width: 1280, height: 900 }, isMobile: false, hasTouch: false });

  test('a newcomer walks a tour, kills the app on the way and begins anew', async ({ page, world }) => {
    await page.goto(world);
    const phone = page.frameLocator('iframe');
    await phone.getByTestId('first-run-ok').click();
    const hoursAhead = () => page.frames()[1]!.evaluate((now) => Math.round((Date.now() - now) / 360_000) / 10, Date.now());

    await page.getByRole('button', { name: 'Walk a tour' }).click();
    await expect(page.getByRole('status')).toHaveText(/^0:1\d h on the way, at \d+ m$/);
    expect(await hoursAhead()).toBeGreaterThan(0);

    await page.getByRole('button', { name: 'Kill and restart' }).click();
    await expect(page.getByRole('status')).toHaveText(/^0:[2-5]\d h/);
    expect(await hoursAhead()).toBeGreaterThanOrEqual(0.3);

    await page.getByRole('button', { name: 'Start over with a new phone' }).click();
    await expect(phone.getByTestId('first-run-ok')).toBeVisible();
    expect(await hoursAhead()).toBe(0);
  });
});
