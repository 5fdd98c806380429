import { expect, test } from 'vitest';
import { bookingDevOrigin } from './origins';

test('only a development build talks to a service on the own machine', () => {
  expect(bookingDevOrigin(' http://10.0.2.2:8080/ ', true)).toBe('http://10.0.2.2:8080');
  expect(bookingDevOrigin('http://10.0.2.2:8080', false)).toBe('');
  expect(bookingDevOrigin(undefined, true)).toBe('');
  for (const nowhere of [
    'localhost:080',
    'localhost:65536',
    'localhost',
    'example.com:80',
    'localhost:80//',
    'localhost:80/a',
    'localhost:0',
  ]) {
    expect(bookingDevOrigin(`http://${nowhere}`, true), nowhere).toBe('');
  }
  expect(bookingDevOrigin('https://localhost:80', true)).toBe('');
});
