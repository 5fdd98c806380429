import { type AppOnPhone, expect, mapShown, test } from './app';

const yotei = (app: AppOnPhone) => app.page.getByTestId('offline-yotei');

test.beforeEach(async ({ app }) => {
  await app.open();
  await app.page.getByTestId('map-offline-status').click();
  await app.page.getByTestId('map-offline-detail').click();
  await yotei(app).getByRole('button', { name: 'Download' }).click();
  await expect(yotei(app)).toContainText('Ready offline');
});

test('a peak kept on the phone opens without signal, is refused once a file is damaged, and mended by an update', async ({ app }) => {
  await app.world({ signal: false });
  await app.killAndRestart();
  await mapShown(app);

  await app.phone(({ files }) => {
    const heights = `${files.documentDir}offline/yotei/height.bin`;
    files.writeBytes(
      heights,
      files.readBytes(heights).map((byte, i) => (i === 1000 ? byte ^ 1 : byte)),
    );
  });
  await app.killAndRestart();
  await expect(app.page.getByText('Terrain data could not be read and validated. No unverified terrain is being shown.')).toBeVisible();

  await app.page.getByTestId('map-offline-status').click();
  await expect(app.page.getByTestId('map-offline-detail')).toContainText(/3D\sPartial/);
  await app.page.getByTestId('map-offline-detail').click();
  await yotei(app)
    .getByRole('button', { name: /Partial/ })
    .click();
  await app.world({ signal: true });
  await yotei(app).getByRole('button', { name: 'Update' }).click();
  await expect(yotei(app)).toContainText('Ready offline');
  await app.page.getByTestId('tab-map').click();
  await app.page.getByTestId('map-offline-status').click();
  await mapShown(app);
});

test('an update that is cut off by a kill leaves the peak as it was', async ({ app }) => {
  await app.world({ terrain: 'second', fail: { path: 'kelvaron.example/terrain/yotei/yotei.reach.bc.climb.bin', as: 'silent' } });
  await yotei(app).getByRole('button', { name: 'Update' }).click();
  await expect(yotei(app)).toContainText('5/12');

  await app.world({ signal: false });
  await app.killAndRestart();
  await mapShown(app);
});
