import { addDays } from '@/core/calendar';
import { nowMs } from '../clock';
import { GUIDES } from './board';

const words = (ja: string, en: string, zh: string) => ({ ja, en, 'zh-Hant': zh });

const BASE = {
  startTime: '08:00',
  routeTbd: true,
  title: words('バックカントリー・ガイド 1日', 'A guided day in the backcountry', '野雪嚮導一日'),
  pricePpJpy: 24_000,
  priceType: 'per_person',
  pricingTiers: [
    { minPax: 1, pricePpJpy: 24_000 },
    { minPax: 3, pricePpJpy: 18_000 },
  ],
  capacity: 6,
  seatsLeft: 4,
  minPax: 2,
  moreToRun: 0,
  status: 'open',
  fitness: words('3時間ほどの登り', 'About 3 hours of skinning uphill', '約 3 小時上坡'),
  prereq: words('新雪で連続ターンができる方', 'You can link turns in soft snow', '能在新雪中連續轉彎'),
  requiredGear: words('ビーコン・プローブ・ショベル', 'Beacon, probe and shovel', '雪崩信標、探桿、雪鏟'),
};

/** Who offers what, so many days from the first one on. */
const OFFERS = [
  { after: 0, guide: 'mori', area: 'niseko', candidates: ['羊蹄山', 'ニセコアンヌプリ'], status: 'guaranteed', seatsLeft: 1 },
  { after: 0, guide: 'ferris', area: 'niseko', candidates: ['チセヌプリ'], startTime: '09:00', moreToRun: 1 },
  { after: 1, guide: 'mori', area: 'sapporo', candidates: ['春香山'], moreToRun: 2 },
  {
    after: 2,
    guide: 'kudo',
    area: 'furano',
    candidates: ['富良野岳'],
    routeTbd: false,
    priceType: 'per_group',
    pricePpJpy: 20_000,
    pricingTiers: [],
    title: words('富良野岳 貸切ガイド', 'Furano-dake, just your group', '富良野岳 包團嚮導'),
  },
  { after: 3, guide: 'lin', area: 'asahikawa', candidates: ['旭岳', '当麻乗越'], status: 'guaranteed' },
  { after: 5, guide: 'lin', area: 'asahikawa', candidates: [], seatsLeft: 6 },
  { after: 5, guide: 'mori', area: 'niseko', candidates: ['羊蹄山'], startTime: '06:30', seatsLeft: 2 },
];

/** The openings of the eight days from a date on. */
export function guideWeek(from: string) {
  const dates = Array.from({ length: 8 }, (_, i) => addDays(from, i));
  const slots = OFFERS.map(({ after, guide: guideId, ...offer }, i) => {
    const guide = GUIDES.find(({ id }) => id === guideId)!;
    const { ja, en, zh } = guide.name;
    const page = (path: string) => `https://kelvaron.example${path}/guides/${guideId}/book/?date=${dates[after]}`;
    return {
      ...BASE,
      id: `${dates[after]}-${i}`,
      tourId: `tour-${guideId}`,
      guideId,
      date: dates[after],
      guideName: words(ja, en, zh),
      guidePhotoUrl: guide.photoUrl,
      guideQuals: guide.quals.map(({ body, level }) => ({ body, level })),
      langs: guide.langs,
      bookUrl: words(page('/ja'), page(''), page('/zh-Hant')),
      ...offer,
    };
  });
  const days = dates.map((date) => ({ date, count: slots.filter((slot) => slot.date === date).length }));
  return { asOf: nowMs(), from, days, slots };
}
