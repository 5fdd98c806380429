import { expect, it } from 'vitest';
import type { CloudForecast } from '@/conditions/clouds';
import { forecastHourNow } from './useCloudForecast';

it('goes on with the clock while the screen stays open', () => {
  const hours = [...Array(48).keys()].map((hour) => ({
    time: `2026-02-${14 + Math.floor(hour / 24)}T${String(hour % 24).padStart(2, '0')}:00`,
  }));
  const forecast = { hours, nowIdx: 9 } as CloudForecast;
  const hourAt = (japanTime: string) => forecastHourNow(forecast, Date.parse(`${japanTime}+09:00`));
  expect(['2026-02-14T09:00', '2026-02-15T08:20', '2026-02-16T08:00'].map(hourAt)).toEqual([9, 33, null]);
});
