import { expect, test } from './app';

test('what the user chose is still there after the system has killed the app', async ({ app, page }) => {
  await app.openGallery();
  for (const choice of ['ja', '旭岳 Asahidake', 'rose: alpine N 3', 'raise danger', 'raise danger']) {
    await page.getByRole('button', { name: choice, exact: true }).click();
  }
  const chosen = 'ja · asahidake · danger 2 · rose set';
  await expect(page.getByTestId('shared-choices')).toHaveText(chosen);
  await expect.poll(() => app.phone(({ keyValue }) => keyValue.get('kelvaron.state.v1'))).toContain('"danger":{"asahidake":2}');

  await app.killAndRestart();

  await expect(page.getByTestId('shared-choices')).toHaveText(chosen);
});
