import { addDays } from '@/core/calendar';
import type { GuideSlot } from '@/core/guideSlot';
import { sayIn, T4 } from '@/core/text/text';
import { SAMPLE_COPY } from './copy';
import type { GuideWeek, SlotArea } from './guideWeek';

const CANDIDATES: Record<SlotArea, string[]> = {
  niseko: ['羊蹄山', 'ニセコアンヌプリ'],
  sapporo: ['手稲山', '春香山'],
  asahikawa: ['旭岳', '当麻乗越'],
  furano: ['十勝岳', '富良野岳'],
};

type Sample = Pick<GuideSlot, 'startTime' | 'status' | 'moreToRun' | 'minPax' | 'seatsLeft' | 'langs' | 'routeTbd'> & {
  /** Days from the first one on. */
  after: number;
  area: SlotArea;
};

const OPEN = { status: 'open', routeTbd: true, minPax: 3, seatsLeft: 4 } as const;
const RUNS = { status: 'guaranteed', routeTbd: true, moreToRun: 0 } as const;

const SAMPLES: readonly Sample[] = [
  { ...RUNS, after: 0, area: 'niseko', startTime: '08:00', minPax: 2, seatsLeft: 4, langs: ['ja', 'zh'] },
  { ...OPEN, after: 1, area: 'sapporo', startTime: '08:30', moreToRun: 1, langs: ['ja', 'en'] },
  { ...OPEN, after: 2, area: 'asahikawa', startTime: '08:00', moreToRun: 2, seatsLeft: 5, langs: ['ja', 'zh'] },
  { ...RUNS, after: 3, area: 'furano', startTime: '08:30', minPax: 3, seatsLeft: 3, langs: ['ja', 'en'] },
  { ...OPEN, after: 5, area: 'niseko', startTime: '08:00', moreToRun: 1, langs: ['ja', 'zh'] },
  { ...OPEN, after: 7, area: 'furano', startTime: '08:30', moreToRun: 1, langs: ['ja', 'en'], routeTbd: false },
];

/** A week as it could be, for as long as no guide offers a day. */
export function sampleGuideWeek(from: string, asOf: number): GuideWeek {
  const { guide, ...texts } = SAMPLE_COPY;
  const slots = SAMPLES.map(({ after, ...sample }, i): GuideSlot => {
    const letter = 'ABCDEF'.charAt(i);
    return {
      ...sample,
      ...texts,
      id: `sample-${from}-${letter}`,
      tourId: `sample-tour-${letter}`,
      guideId: `sample-guide-${letter}`,
      date: addDays(from, after),
      candidates: CANDIDATES[sample.area],
      guideName: T4(
        sayIn('ja')(guide, letter),
        sayIn('en')(guide, letter),
        sayIn('zh-Hant')(guide, letter),
        sayIn('zh-Hans')(guide, letter),
      ),
      guidePhotoUrl: '',
      guideQuals: [],
      capacity: 6,
      pricePpJpy: 20_000,
      priceType: 'per_person',
      pricingTiers: [
        { minPax: 1, pricePpJpy: 20_000 },
        { minPax: 3, pricePpJpy: 18_000 },
        { minPax: 6, pricePpJpy: 16_000 },
      ],
      bookUrl: T4('', '', '', ''),
      sample: true,
    };
  });
  return { asOf, from, slots, stale: false, sample: true };
}
