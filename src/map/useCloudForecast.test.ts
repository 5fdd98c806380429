import { expect, it } from 'vitest';
import type { CloudHour } from '@/conditions/cloudHour';
import type { CloudForecast } from '@/conditions/clouds';
import { cloudFrameNow } from './useCloudForecast';

it('goes on with the clock while the screen stays open', () => {
  const hours = [...Array(48).keys()].map(
    (hour) =>
      ({
        time: `2026-02-${14 + Math.floor(hour / 24)}T${String(hour % 24).padStart(2, '0')}:00`,
        lowPct: hour,
        sectors: [] as unknown,
      }) as CloudHour,
  );
  const forecast = { hours, nowIdx: 9 } as CloudForecast;
  const lowPctAt = (japanTime: string) => cloudFrameNow(forecast, Date.parse(`${japanTime}+09:00`))?.lowPct;
  expect(['2026-02-14T09:00', '2026-02-15T08:20', '2026-02-16T08:00'].map(lowPctAt)).toEqual([9, 33, undefined]);
});
