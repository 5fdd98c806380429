import { Body, Equator, Horizon, Observer, SearchRiseSet } from 'astronomy-engine';
import { expect, test } from 'vitest';
import { AREAS } from './areas/areas';
import { dateFromJDN, julianDayNumber } from './calendar';
import { solarDaylight, solarPos } from './sun';

test('sunrise and sunset of every peak stay within two minutes of an ephemeris all year', () => {
  const newYear = julianDayNumber('2025-01-01');
  for (const { id, center } of AREAS) {
    const [lon, lat] = center;
    const observer = new Observer(lat, lon, 0);
    for (let day = 0; day < 365; day += 3) {
      const date = dateFromJDN(newYear + day);
      const midnight = new Date(`${date}T00:00:00+09:00`);
      const hourOf = (direction: number) =>
        (SearchRiseSet(Body.Sun, observer, direction, midnight, 1)!.date.getTime() - midnight.getTime()) / 3_600_000;
      const daylight = solarDaylight(lat, lon, date)!;
      const offMinutes = 60 * Math.max(Math.abs(daylight.sunriseH - hourOf(+1)), Math.abs(daylight.sunsetH - hourOf(-1)));
      if (offMinutes > 2) expect.fail(`${id} on ${date}: ${offMinutes} minutes`);
    }
  }
});

test('daylight is given to a hundredth of an hour, and not invented where there is none', () => {
  expect(solarDaylight(43.66, 142.85, '2025-01-15')).toEqual({ sunriseH: 7, sunsetH: 16.28 });
  expect(solarDaylight(43.66, 142.85, '2025-06-21')).toEqual({ sunriseH: 3.79, sunsetH: 19.23 });
  expect(solarDaylight(78, 15, '2025-12-21', 1)).toBeNull();
  expect(solarDaylight(78, 15, '2025-06-21', 1)).toBeNull();
  expect(solarDaylight(Number.NaN, 142.85, '2025-01-15')).toBeNull();
  expect(solarDaylight(43.66, 142.85, '')).toBeNull();
});

test('the sun stands where an ephemeris puts it, the azimuth clockwise from north', () => {
  const observer = new Observer(43.66, 142.85, 0);
  for (const [date, hour] of [
    ['2025-01-15', 8],
    ['2025-01-15', 14.5],
    ['2025-06-21', 5],
    ['2025-03-20', 11.6],
  ] as const) {
    const instant = new Date(Date.parse(`${date}T00:00:00+09:00`) + hour * 3_600_000);
    const { ra, dec } = Equator(Body.Sun, instant, observer, true, true);
    const { altitude, azimuth } = Horizon(instant, observer, ra, dec);
    const { altDeg, azDeg } = solarPos(43.66, 142.85, date, hour);
    expect(Math.abs(altDeg - altitude)).toBeLessThan(0.3);
    expect(Math.abs(azDeg - azimuth)).toBeLessThan(0.3);
  }
});
