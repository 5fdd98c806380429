import { expect, test } from './app';

test('an invitation opens its screen, whether it starts the app or comes while it runs', async ({ app, page }) => {
  await app.open({ firstRun: true });
  await app.phone(({ startNextWith }) => startNextWith({ url: 'https://kelvaron.example/buddy/#ABCDEF' }));
  await app.killAndRestart();
  await page.getByTestId('first-run-ok').click();
  const myTab = page.getByTestId('tab-my');
  await expect(myTab).toHaveAttribute('aria-selected', 'true');
  const invitation = page.getByTestId('buddy-sheet');
  await expect(invitation).toContainText('ABCDEF');
  // Nothing so far has needed an account.
  expect(await app.phone(({ keyValue }) => keyValue.keys())).not.toContain('sb-kelvaronplaceholder-auth-token');
  await invitation.getByRole('button', { name: 'Close' }).first().click();

  await page.getByTestId('tab-map').click();
  await expect(myTab).toHaveAttribute('aria-selected', 'false');
  await app.phone(({ openUrl }) => openUrl(`https://kelvaron.example/friends/#${'ab'.repeat(32)}`));
  await expect(myTab).toHaveAttribute('aria-selected', 'true');
});
