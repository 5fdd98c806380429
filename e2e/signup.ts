import type { AppOnPhone } from './app';

/** Starts the app and opens an event from the list. */
export async function openEvent(app: AppOnPhone, id: string): Promise<void> {
  await app.open();
  await app.page.getByTestId('tab-activities').click();
  await app.page.getByTestId(`event-open-${id}`).click();
}

/** Fills in what every event asks for. */
export async function fillIn({ page }: AppOnPhone, name = 'Aki Sato'): Promise<void> {
  await page.getByTestId('signup-language-en').click();
  await page.getByTestId('signup-interpreter-no').click();
  await page.getByTestId('signup-name').fill(name);
  await page.getByTestId('signup-email').fill(`${name.split(' ')[0]}@example.com`);
  await page.getByTestId('signup-agree').click();
}
