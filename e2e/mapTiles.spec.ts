import { expect, test } from './app';

test('the map asks again for tiles that did not arrive', async ({ app }) => {
  const statuses = new Map<string, number>();
  const refused = () => [...statuses.values()].filter((status) => status === 503).length;
  const errors: Error[] = [];
  app.page.on('response', (reply) => reply.url().includes('/seamlessphoto/') && statuses.set(reply.url(), reply.status()));
  app.page.on('pageerror', (error) => errors.push(error));
  await app.world({ fail: { path: 'cyberjapandata.gsi.go.jp/xyz/seamlessphoto/', times: 3, as: 'status:503' } });
  await app.open();

  await expect.poll(refused).toBe(3);
  await expect.poll(refused).toBe(0);
  expect(errors).toEqual([]);
});
