import { bodyOf, type Call, json, type Reply, recordOf } from './reply';

const SAY = {
  ja: {
    day: (name: string, snow: number, wind: number, max: number) => `${name}: 新雪 ${snow} cm、最大風速 ${wind} km/h、最高気温 ${max}°C。`,
    unknown: (name: string) => `${name}: 明日の予報はありません。`,
    most: (name: string) => `新雪の予報が最も多いのは${name}です。`,
  },
  en: {
    day: (name: string, snow: number, wind: number, max: number) =>
      `${name}: ${snow} cm of new snow, wind up to ${wind} km/h, ${max}°C at most.`,
    unknown: (name: string) => `${name}: no forecast for tomorrow.`,
    most: (name: string) => `The most new snow is forecast for ${name}.`,
  },
};

/** Puts tomorrow's figures of two to four peaks side by side, as the product's service does in prose. */
export function compare(call: Call): Reply {
  const { locale, items } = bodyOf(call);
  const say = SAY[locale === 'ja' ? 'ja' : 'en'];
  if (!Array.isArray(items) || items.length < 2 || items.length > 4) return json({ error: 'two to four peaks' }, 400);
  const peaks = items.map(recordOf).map(({ name, facts }) => ({ name: String(name), ...recordOf(facts) }) as Record<string, unknown>);
  const known = peaks.filter(({ unavailable }) => !unavailable);
  const [first] = [...known].sort((a, b) => Number(b.tomorrowNewSnowCm) - Number(a.tomorrowNewSnowCm));
  const whole = (value: unknown) => Math.round(Number(value));
  const lines = peaks.map(({ name, unavailable, tomorrowNewSnowCm, windMaxKmh, tempMaxC }) =>
    unavailable ? say.unknown(String(name)) : say.day(String(name), whole(tomorrowNewSnowCm), whole(windMaxKmh), whole(tempMaxC)),
  );
  return json({ text: [...lines, ...(first ? [say.most(String(first.name))] : [])].join('\n') });
}
