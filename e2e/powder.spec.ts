import { expect, test } from './app';

/** The ranking rests from May to October. */
const WINTER_MORNING = '2027-01-15T09:00:00+09:00';

test('the best powder leads to its mountain, and the ranking stays without signal', async ({ app, page }) => {
  await page.clock.install({ time: WINTER_MORNING });
  await app.world({ weather: 'storm', now: WINTER_MORNING });
  await app.open();
  await page.getByTestId('tab-my').click();
  await page.getByTestId('my-Settings').click();
  await page.getByTestId('settings-powder').click();
  await expect(page.getByText(/^Est\. · updated \d\d:\d\d$/)).toBeVisible();
  await page.getByTestId('powder-row-asahidake').click();
  await expect(page.getByTestId('powder-pick-asahidake')).toHaveAttribute('aria-selected', 'true');
  await expect(page.getByTestId('powder-drift-line')).toContainText('Lee aspects');
  await page.getByTestId('powder-see-on-map').click();
  await expect(page.getByTestId('map-peak-chip')).toContainText('旭岳');

  await app.world({ signal: false });
  await app.killAndRestart();
  await page.getByTestId('tab-my').click();
  await page.getByTestId('my-Settings').click();
  await page.getByTestId('settings-powder').click();
  await expect(page.getByText('Offline — cached')).toBeVisible();
  await expect(page.getByTestId('powder-row-asahidake')).toBeVisible();
  await app.phone((phone) => phone.pressBack());
  await expect(page.getByTestId('settings-screen')).toBeVisible();
});
