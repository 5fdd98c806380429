import { expect, it } from 'vitest';
import { webAddress } from './webAddress';

it.each([
  ['https://www.jma.go.jp/bosai/?a=1#b', 'https://www.jma.go.jp/bosai/?a=1#b'],
  ['http://example.com', 'http://example.com/'],
])('opens %s', (url, address) => {
  expect(webAddress(url)).toBe(address);
});

it.each([
  'javascript:alert(1)',
  'file:///data/x',
  'intent://x#Intent;end',
  'https://bank.example@evil.example/',
  'https://:secret@evil.example/',
  'no address',
  '',
])('refuses %j', (url) => {
  expect(() => webAddress(url)).toThrow();
});
