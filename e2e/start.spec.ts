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

test('every phone has an account, which a sign-in with Google replaces', async ({ app, page }) => {
  const account = page.getByTestId('account');
  const signIn = page.getByTestId('google-sign-in');
  await app.openGallery();
  await expect(account).toHaveText(/^anonymous ./);
  const anonymous = await account.innerText();
  await app.killAndRestart();
  await expect(account).toHaveText(anonymous);

  await app.world({ fail: { path: 'kelvaronplaceholder.supabase.co/auth/', times: 1, as: 'status:503' } });
  await signIn.click();
  await expect(account).toHaveText('unavailable');
  await signIn.click();
  await expect(account).toHaveText('yuki@example.com');
});

test('an invitation opens its screen, whether it starts the app or comes while it runs', async ({ app, page }) => {
  await app.open();
  await app.phone(({ startNextWith }) => startNextWith({ url: 'https://kelvaron.example/buddy/#ABCDEF' }));
  await app.killAndRestart();
  const myTab = page.getByTestId('tab-my');
  await expect(myTab).toHaveAttribute('aria-selected', 'true');

  await page.getByTestId('tab-map').click();
  await expect(myTab).toHaveAttribute('aria-selected', 'false');
  await app.phone(({ openUrl }) => openUrl(`https://kelvaron.example/friends/#${'ab'.repeat(32)}`));
  await expect(myTab).toHaveAttribute('aria-selected', 'true');
});
