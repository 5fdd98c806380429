import { askWebService } from '@/backend/webService';
import { type DailyWeather, fetchWxDays } from '@/conditions/weather';
import { compass8 } from '@/conditions/wind';
import type { Area } from '@/core/areas/areas';
import { addDays } from '@/core/calendar';
import type { Lang } from '@/core/text/text';

/** The service is silent until it has written everything. */
const THINKING_MS = 90_000;

/** Has the product's service put tomorrow's forecasts of some peaks side by side, in prose. Fails without a whole answer. */
export async function comparePeaks(areas: readonly Area[], today: string, lang: Lang): Promise<string> {
  const tomorrow = addDays(today, 1);
  const items = await Promise.all(
    areas.map(async (area) => {
      const days = await fetchWxDays(...area.center).catch(() => []);
      const day = days.find(({ date }) => date === tomorrow);
      return { id: area.id, name: area.name, facts: day ? factsOf(day, area) : { unavailable: true } };
    }),
  );
  const answer = await askWebService('/api/compare', { body: { locale: lang === 'ja' ? 'ja' : 'en', items }, idleMs: THINKING_MS });
  const text = answer?.fields?.text;
  if (!answer?.ok || typeof text !== 'string' || text.trim() === '') throw new Error(`no comparison came with ${answer?.status}`);
  return text;
}

const factsOf = ({ newSnowCm, tMaxC, tMinC, windMaxKmh, gustMaxKmh, windFromDeg }: DailyWeather, { summitM }: Area) => ({
  tomorrowNewSnowCm: newSnowCm,
  tempMaxC: tMaxC,
  tempMinC: tMinC,
  windMaxKmh,
  gustMaxKmh,
  windFrom: compass8(windFromDeg),
  summitM,
});
