import { AppOnPhone, expect, test } from './app';
import { HANDSET } from './handset';
import { fillIn } from './signup';

const SIGNUP = 'kelvaron.example/api/public/guide-event-signup';

test('a place at an event, from its link to the day, over a connection that loses the answers', async ({ app, page, world, browser }) => {
  const requests = async () => (await page.request.get(`${world}/~guides`)).json();
  const answerAsGuide = async (answer: string) => page.request.post(`${world}/~guides`, { data: { id: (await requests())[0].id, answer } });

  await app.open();
  await app.phone(({ openUrl }) => openUrl('https://kelvaron.example/guides/mori/events/yotei-window'));
  await page.getByTestId('event-request').click();
  await page.getByTestId('signup-date-d6').click();
  await page.getByTestId('signup-send').click();
  await expect(page.getByText('Enter your name')).toBeVisible();
  await fillIn(app);

  await app.world({ fail: { path: SIGNUP, times: 3, as: 'cut' } });
  await page.getByTestId('signup-send').click();
  await page.getByTestId('signup-again').click();
  await page.getByTestId('signup-status').click();
  await expect(page.getByText('Waiting for the date')).toBeVisible();
  expect(await requests()).toHaveLength(1);

  await test.step('the guide chooses another day', async () => {
    await answerAsGuide('day:d8');
    await page.getByRole('button', { name: 'Refresh' }).click();
    await page.getByText('I confirm I can make this date').click();
    await page.getByTestId('request-accept_date').click();
    await expect(page.getByText('We have told the guide')).toBeVisible();
  });

  await test.step('a second phone opens the link from the e-mail', async () => {
    const context = await browser.newContext({ ...HANDSET, locale: 'en-US' });
    const second = new AppOnPhone(await context.newPage(), world);
    await second.open();
    const [{ link }] = await requests();
    await second.phone(({ openUrl }, url) => openUrl(`https://kelvaron.example/open/activity/#url=${encodeURIComponent(url!)}`), link);
    await second.page.getByText('I confirm I want to withdraw').click();
    await second.page.getByTestId('request-withdraw').click();
    await expect(second.page.getByText('Your request is withdrawn')).toBeInViewport();
    await context.close();
  });

  await test.step('without signal the lists are still there to read', async () => {
    await page.getByTestId('activity-back').click();
    await expect(page.getByTestId('event-open-yotei-first')).toBeVisible();
    await app.world({ signal: false });
    await app.killAndRestart();
    await page.getByTestId('tab-activities').click();
    // In five days, since today's openings end as they begin.
    await page
      .getByRole('button', { name: /, 1 opening$/ })
      .last()
      .click();
    await expect(page.getByText('2 seats left')).toBeVisible();
    await page.getByTestId('event-open-yotei-first').click();
    await expect(page.getByText('Could not connect. Try again where you have signal.')).toBeVisible();
    await page.getByTestId('activity-back').click();
    await page.getByTestId('section-guides').click();
    await expect(page.getByText('Twenty winters in Kutchan')).toBeVisible();
    await page.getByTestId('section-bookings').click();
    await expect(page.getByText('Confirmed', { exact: true })).toBeVisible();
    await page.getByText('Mt Yotei to the crater rim').click();
    await expect(page.getByText('Could not connect. Try again where you have signal.')).toBeVisible();
  });
});
