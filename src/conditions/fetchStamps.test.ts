import { expect, test } from 'vitest';
import { oldestWeatherFetchedAt, validWeatherFetchedAt, weatherAgeHours } from './fetchStamps';

test('only a strict time with seconds and a zone is a stamp', () => {
  const valid = [
    '2024-01-15T10:00:00Z',
    '2024-01-15T10:00:00.123456789Z',
    '2024-02-29T10:00:00Z',
    '2000-02-29T10:00:00Z',
    '2024-01-15T23:59:59-23:59',
  ];
  const invalid = [
    '2023-02-29T10:00:00Z',
    '1900-02-29T10:00:00Z',
    '2024-04-31T10:00:00Z',
    '2024-13-01T10:00:00Z',
    '2024-00-10T10:00:00Z',
    '2024-01-15T10:00Z',
    '2024-01-15 10:00:00Z',
    '2024-01-15T10:00:00z',
    '2024-01-15T10:00:00',
    '2024-01-15T10:00:00+0900',
    '2024-01-15T10:00:00+24:00',
    '2024-01-15T24:00:00Z',
    '2024-01-15T10:00:60Z',
    '2024-01-15T10:00:00.1234567890Z',
    ' 2024-01-15T10:00:00Z',
    '',
    null,
    1705312800000,
  ];
  for (const stamp of valid) expect(validWeatherFetchedAt(stamp)).toBe(stamp);
  for (const stamp of invalid) expect(validWeatherFetchedAt(stamp), String(stamp)).toBeNull();
});

test('the oldest stamp counts across zones, and one that cannot be trusted spoils the list', () => {
  const tokyo = '2024-01-15T10:00:00+09:00';
  const sameInUtc = '2024-01-15T01:00:00Z';
  const later = '2024-01-15T01:00:00.001Z';
  expect(oldestWeatherFetchedAt([later, tokyo, sameInUtc])).toBe(tokyo);
  expect(oldestWeatherFetchedAt([tokyo, later], later)).toBe(tokyo);
  expect(oldestWeatherFetchedAt([tokyo, later], sameInUtc)).toBeNull();
  expect(oldestWeatherFetchedAt([tokyo], 'now')).toBeNull();
  expect(oldestWeatherFetchedAt([tokyo, null])).toBeNull();
  expect(oldestWeatherFetchedAt([])).toBeNull();
});

test.each([
  ['2024-01-15T10:00:00Z', '2024-01-15T11:30:00Z', 1.5],
  ['2024-01-15T10:00:00Z', '2024-01-15T10:02:59Z', 0],
  ['2024-01-15T10:00:00+09:00', '2024-03-01T01:00:00Z', 46 * 24],
  ['2024-01-15T10:00:00Z', '2024-01-15T09:59:59Z', null],
  ['2024-01-15T10:00:00Z', 'soon', null],
])('from %s to %s is %s hours', (from, to, hours) => {
  expect(weatherAgeHours(from, to)).toBe(hours);
});
