import { expect, test } from 'vitest';
import type { CloudHour } from '@/conditions/cloudHour';
import { planHoursFor } from './planHours';

test("the forecast hours of a date carry the thicker of the summit's clouds", () => {
  const cloudHour = (time: string, lowPct: number | null, midPct: number | null) => ({ time, lowPct, midPct, windKmh: 9 }) as CloudHour;
  const found = planHoursFor('2025-01-15', [
    cloudHour('2025-01-14T23:00', 10, 20),
    cloudHour('2025-01-15T00:00', 80, 20),
    cloudHour('2025-01-15T01:00', 80, null),
  ]);
  expect(found.map(({ h, cloudPct, windKmh }) => [h, cloudPct, windKmh])).toEqual([
    [0, 80, 9],
    [1, null, 9],
  ]);
});
