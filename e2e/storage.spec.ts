import { expect, test } from './app';

test.beforeEach(({ app }) => app.open({ firstRun: true }));

test('what was written to files is there after the app was killed right afterwards', async ({ app }) => {
  await app.phone(({ files }) => {
    files.makeDir(`${files.documentDir}test/`);
    for (let i = 0; i < 180; i++) files.appendText(`${files.documentDir}test/journal`, `fix ${i}\n`);
    files.writeBytes(`${files.documentDir}test/photo`, new Uint8Array(1_500_000).fill(7));
  });
  await app.killAndRestart();

  const [journal, photo] = await app.phone(({ files }) => [
    files.readText(`${files.documentDir}test/journal`),
    files.readBytes(`${files.documentDir}test/photo`).reduce((sum, byte) => sum + byte, 0),
  ]);
  expect(journal).toBe(Array.from({ length: 180 }, (_, i) => `fix ${i}\n`).join(''));
  expect(photo).toBe(1_500_000 * 7);
});

test('a value of 30 MB survives a restart', async ({ app }) => {
  await app.phone(({ keyValue }) => keyValue.set('test.large', '雪a'.repeat(7_500_000)));
  await app.killAndRestart();
  expect(await app.phone(async ({ keyValue }) => (await keyValue.get('test.large')) === '雪a'.repeat(7_500_000))).toBe(true);
});

test('calls of the key-value store take effect in the order of the calls', async ({ app }) => {
  const seen = await app.phone(({ keyValue }) => {
    keyValue.set('test.a', '1');
    keyValue.set('test.a', '2');
    const second = keyValue.get('test.a');
    keyValue.removeMany(['test.a', 'test.missing']);
    return Promise.all([second, keyValue.get('test.a')]);
  });
  expect(seen).toEqual(['2', null]);
});
