import { expect, test } from 'vitest';
import { beforeSunrise } from './dawn';
import { powderAnchor, powderWhen, skiSeasonAnchor, solarAltAz, sunDir, sunSampleFor } from './sun';

const DEG = 180 / Math.PI;
const iso = (ms: number) => new Date(ms).toISOString().slice(0, 16);

test('the sun over Hokkaido in December', () => {
  const { alt, azFromNorth } = solarAltAz(43, 141, Date.parse('2025-12-20T23:00:00Z'));
  expect([alt * DEG, azFromNorth * DEG]).toEqual([expect.closeTo(7.3, 0), expect.closeTo(132, 0)]);
  expect(sunSampleFor(43, 141, 2025, 11, 21, 8)).not.toBeNull();
  expect(sunSampleFor(43, 141, 2025, 11, 21, 16)).toBeNull();
  expect(sunSampleFor(43, 141, 2026, 0, 15, 16)).not.toBeNull();
});

test('at night the light comes from the horizon', () => {
  const { x, y, z } = sunDir(43, 141, Date.parse('2025-12-21T15:00:00Z'));
  expect(y).toBeCloseTo(Math.sin(0.05));
  expect(Math.hypot(x, y, z)).toBeCloseTo(1);
});

test('the season that is shown follows the day in Japan', () => {
  for (const [now, shown] of [
    ['2026-06-10T03:00Z', '2026-01-15T01:30'],
    ['2026-08-10T03:00Z', '2027-01-15T01:30'],
    ['2026-12-20T03:00Z', '2026-12-20T01:30'],
    ['2026-10-31T15:30Z', '2026-11-01T01:30'],
    ['2026-10-31T14:30Z', '2027-01-15T01:30'],
  ] as const) {
    expect(iso(skiSeasonAnchor(Date.parse(now))), now).toBe(shown);
  }
});

test('powder months belong to the winter that began last July', () => {
  const march = Date.parse('2026-03-05T00:00Z');
  expect([iso(powderAnchor(0, march)), iso(powderAnchor(1, Date.parse('2025-11-05T00:00Z')))]).toEqual([
    '2025-12-21T00:00',
    '2026-01-15T00:00',
  ]);
  expect([iso(powderWhen(1, 9.5, march)), iso(powderWhen(1, 8, march))]).toEqual(['2026-01-15T00:30', '2026-01-14T23:00']);
});

test('the first light starts right before sunrise, or a quarter of an hour earlier at night', () => {
  const yotei = [140.8, 42.8] as const;
  expect(iso(beforeSunrise(yotei, Date.parse('2026-01-15T01:30Z')))).toBe('2026-01-14T22:15');
  expect(iso(beforeSunrise(yotei, Date.parse('2026-01-15T15:00Z')))).toBe('2026-01-15T14:45');
  expect(iso(beforeSunrise([140.8, 80], Date.parse('2026-06-20T12:00Z')))).toBe('2026-06-20T00:00');
});
