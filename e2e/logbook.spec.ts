import { type AppOnPhone, expect, test } from './app';
import { openReport, SAVED_TOUR } from './savedTour';

const { fixes } = SAVED_TOUR;

/** What the app has handed to the share sheet: its type, and the file's size, first bytes and, for texts, content. */
const shared = (app: AppOnPhone) =>
  app.phone(({ files, lastShare }) => {
    if (!lastShare || !('path' in lastShare)) return null;
    const bytes = files.readBytes(lastShare.path);
    return {
      type: lastShare.mimeType,
      size: bytes.length,
      head: [...bytes.subarray(0, 24)],
      points: files.readText(lastShare.path).split('<trkpt').length - 1,
    };
  });

test('a tour of the logbook is shared as a postcard and as GPX', async ({ app, page }) => {
  await openReport(app);
  await expect(page.getByTestId('tour-report')).toContainText('旭岳 Asahidake 1/10');

  await page.getByTestId('tour-report-share').click();
  await expect.poll(async () => (await shared(app))?.type).toBe('image/png');
  // A PNG file gives its width and height in bytes 16 to 23.
  expect((await shared(app))?.head.slice(16)).toEqual([0, 0, 1080 >> 8, 1080 & 255, 0, 0, 1320 >> 8, 1320 & 255]);

  await page.getByTestId('tour-report-gpx').click();
  await expect.poll(() => shared(app)).toMatchObject({ type: 'application/gpx+xml', points: fixes.length });
});

test('a tour is replayed on the terrain, and a clip of it shared', async ({ app, page }) => {
  await openReport(app);
  await page.getByTestId('tour-report-replay').click();
  await expect(page.getByTestId('replay-ready')).toBeVisible();
  const replay = page.frameLocator('iframe');
  await expect(replay.getByRole('heading')).toHaveText('旭岳 Asahidake');

  await replay.getByRole('button', { name: 'Make and share a clip' }).click();
  await expect.poll(async () => (await shared(app))?.type).toMatch(/^video\//);
  expect((await shared(app))?.size).toBeGreaterThan(10_000);

  await page.getByTestId('replay-close').click();
  await expect(page.getByTestId('record-logbook')).toBeVisible();
});

test('the replay never leaves the web origin, and can be tried again', async ({ app, page }) => {
  await openReport(app);
  await app.world({ signal: false });
  await page.getByTestId('tour-report-replay').click();
  await expect(page.getByText('Replay unavailable right now')).toBeVisible();
  await page.getByRole('button', { name: 'Export GPX instead' }).click();
  await expect.poll(async () => (await shared(app))?.points).toBe(fixes.length);

  await app.world({ signal: true });
  await page.getByTestId('replay-retry').click();
  await expect(page.getByTestId('replay-ready')).toBeVisible();
  await page.locator('iframe').evaluate((frame: HTMLIFrameElement) => {
    frame.contentWindow!.location.href = 'https://elsewhere.example/';
  });
  await expect(page.getByText('Replay unavailable right now')).toBeVisible();
  await expect(page.locator('iframe')).toHaveCount(0);
});
