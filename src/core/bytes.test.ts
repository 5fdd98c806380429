import { expect, it } from 'vitest';
import { b64ToBytes } from './bytes';

it.each([
  ['', []],
  ['AP8Q', [0, 255, 16]],
  ['AP8=', [0, 255]],
  ['/w==', [255]],
  [' A P\n8 Q', [0, 255, 16]],
  ['AP8QA', [0, 255, 16]],
])('decodes %j', (text, bytes) => {
  expect([...b64ToBytes(text)]).toEqual(bytes);
});

it('decodes a long text as the platform does', () => {
  const bytes = Uint8Array.from({ length: 5000 }, (_, i) => (i * 31) % 256);
  expect(b64ToBytes(Buffer.from(bytes).toString('base64'))).toEqual(bytes);
});
