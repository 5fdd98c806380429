import { expect, test } from 'vitest';
import { dateFromJDN, dayGap, fmtClock, hourInJapan, isoInJapan, julianDayNumber, stampInJapan, todayInJapan } from './calendar';

test('day numbers and dates agree with the calendar of the platform over two centuries', () => {
  expect(julianDayNumber('2000-01-01')).toBe(2451545);
  const start = Date.UTC(1899, 11, 30);
  for (let day = 0; day < 73_500; day++) {
    const date = new Date(start + day * 86_400_000).toISOString().slice(0, 10);
    const jdn = julianDayNumber(date);
    if (jdn !== julianDayNumber('1899-12-30') + day || dateFromJDN(jdn) !== date) expect.fail(`${date} is day ${jdn}`);
  }
  expect(dayGap('2025-02-27', '2025-03-01')).toBe(2);
  expect(dayGap('2025-03-01', '2025-02-27')).toBe(-2);
  expect(julianDayNumber('')).toBeNaN();
});

test('an instant is read in Japan time, on both sides of midnight and of the epoch', () => {
  const cases: [string, string][] = [
    ['2025-01-31T14:59:59.999Z', '2025-01-31 23:59'],
    ['2025-01-31T15:00:00.000Z', '2025-02-01 00:00'],
    ['2025-01-31T15:30:00.000Z', '2025-02-01 00:30'],
    ['1969-12-31T14:59:00.000Z', '1969-12-31 23:59'],
    ['1969-12-30T03:07:00.000Z', '1969-12-30 12:07'],
  ];
  for (const [utc, japan] of cases) {
    expect(stampInJapan(Date.parse(utc))).toBe(japan);
    expect(todayInJapan(Date.parse(utc))).toBe(japan.slice(0, 10));
    expect(isoInJapan(Date.parse(utc)).slice(0, 16)).toBe(japan.replace(' ', 'T'));
    expect(Date.parse(isoInJapan(Date.parse(utc)))).toBe(Math.floor(Date.parse(utc) / 1000) * 1000);
  }
  expect(hourInJapan(Date.parse('2025-01-31T22:30:00Z'))).toBe(7.5);
  expect(todayInJapan(Number.NaN)).toBe('');
  expect(stampInJapan(Number.POSITIVE_INFINITY)).toBe('');
});

test.each([
  [6.5, '6:30'],
  [9.25, '9:15'],
  [7 - 18 / 3600, '7:00'],
  [24, '24:00'],
  [30, '24:00'],
  [-1, '0:00'],
])('the clock of hour %d reads %s', (hour, text) => {
  expect(fmtClock(hour)).toBe(text);
});
