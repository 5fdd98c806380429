import { expect, it } from 'vitest';
import { failOnce } from './faults';
import { files } from './files';

it('fails once when told to, in the way of the function', async () => {
  const path = `${files.cacheDir}note`;
  files.writeText(path, 'a');
  failOnce('files.appendText', 'disk full');
  expect(() => files.appendText(path, 'b')).toThrow('disk full');
  files.appendText(path, 'c');
  expect(files.readText(path)).toBe('ac');

  failOnce('files.move');
  await expect(files.move(path, `${path}2`)).rejects.toThrow('files.move was told to fail');
  await files.move(path, `${path}2`);
  expect(await files.list(files.cacheDir)).toMatchObject([{ name: 'note2', kind: 'file' }]);
});
