import { expect, test } from 'vitest';
import { daylightBudget } from './daylight';
import { buildPlanSun, type SlopeSection, slopeSunSpans } from './sunOnSlopes';

const CENTRE = [142.85, 43.66] as const;
const WINTER = '2025-01-15';
const section = (i: number, slopeDeg: number, aspectDeg: number): SlopeSection => ({ i, slopeDeg, aspectDeg, band: 'alpine' });

test('slopes are lit when the sun stands before their plane', () => {
  const lit = (slopeDeg: number, aspectDeg: number) => slopeSunSpans(43.66, 142.85, WINTER, slopeDeg, aspectDeg, 7, 16.28);
  expect(lit(40, 0)).toEqual([]);
  expect(lit(40, 180)).toEqual([{ fromH: 7.1, toH: 16.2 }]);
  expect(lit(35, 90)).toEqual([{ fromH: 7.1, toH: 13.7 }]);
  expect(lit(0, 0)).toEqual([{ fromH: 7.1, toH: 16.2 }]);
  // On a summer day the sun reaches a wall that faces north in the morning and in the evening.
  expect(slopeSunSpans(43.66, 142.85, '2025-06-21', 80, 0, 3.79, 19.23)).toHaveLength(2);
});

test('the sun on a route, within the day and within the tour', () => {
  const sections = [section(0, 35, 90), section(3, 40, 0), ...[4, 5, 6, 7, 8, 9].map((i) => section(i, 40, 180))];
  const sun = buildPlanSun(CENTRE, WINTER, sections, null, { startH: 13, endH: 26 })!;
  expect(sun).toMatchObject({ sunUp: true, dayFromH: 7, dayToH: 16.28, daylightGiven: false, maxAltDeg: 25.2, omittedN: 2 });
  expect(sun).toMatchObject({ windowFromH: 13, windowToH: 24 });
  expect(sun.slopes).toHaveLength(6);
  expect(sun.slopes[0]).toMatchObject({ i: 0, hoursInSun: 6.6, firstH: 7.1, lastH: 13.7, inWindowH: 0.7 });
  expect(sun.slopes[1]).toMatchObject({ i: 3, spans: [], hoursInSun: 0, firstH: null, inWindowH: 0 });

  const given = buildPlanSun(CENTRE, WINTER, sections.slice(0, 1), { sunriseH: 8, sunsetH: 12 }, null, { totalN: 9 })!;
  expect(given).toMatchObject({ daylightGiven: true, dayFromH: 8, dayToH: 12, omittedN: 8, windowFromH: null });
  expect(given.slopes[0]).toMatchObject({ hoursInSun: 4, inWindowH: null });

  expect(buildPlanSun(CENTRE, WINTER, [], null, null)).toBeNull();
  expect(buildPlanSun([Number.NaN, 43.66], WINTER, sections, null, null)).toBeNull();
});

test('near the pole the sun stays up or down all day', () => {
  const polar = (date: string) => buildPlanSun([15, 78], date, [section(0, 0, 0)], null, null, { tzOffsetH: 1 });
  expect(polar('2025-06-21')).toMatchObject({ sunUp: true, dayFromH: 0, dayToH: 24, slopes: [{ hoursInSun: 24 }] });
  expect(polar('2025-12-21')).toMatchObject({ sunUp: false, slopes: [{ spans: [] }] });
});

test('the daylight budget is what the tour leaves of the day', () => {
  const day = { sunriseH: 7, sunsetH: 16.28 };
  const estimate = { ascentH: 4, descentH: 1, totalH: 6 };
  expect(daylightBudget(day, estimate)).toEqual({ ...day, daylightH: 9.3, tourH: 6, marginH: 3.3, latestStartH: 16.28 - 6 });
  expect(daylightBudget(day, { ...estimate, totalH: 9.55 })?.marginH).toBe(-0.2);
  expect(daylightBudget(day, null)).toEqual({ ...day, daylightH: 9.3, tourH: null, marginH: null, latestStartH: null });
  expect(daylightBudget(null, estimate)).toBeNull();
  expect(daylightBudget({ sunriseH: 16, sunsetH: 7 }, estimate)).toBeNull();
});
