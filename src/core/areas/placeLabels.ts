import { type Lang, type LocalizedText, pickStr, T4 } from '@/core/text/text';

type Category = { label: Required<LocalizedText>; phrases: readonly string[] };

const PARKING: Category = {
  label: T4('駐車場', 'Parking', '停車場', '停车场'),
  phrases: [
    'parking',
    'parking area',
    'large parking area',
    'cleared parking area',
    'roadside parking (clear own space)',
    'parking for about 10 cars',
    'large snow-cleared parking area',
    'roadside parking (take care not to block road)',
    'official parking area for skiers/hikers',
    'clear own parking spot on side of road',
    'skiers park on left (east) side of parking area',
    'large plowed parking area',
    '駐車場',
    '停車場',
    '停车场',
  ],
};
const TRAILHEAD: Category = {
  label: T4('登山口', 'Trailhead', '登山口', '登山口'),
  phrases: ['trailhead', 'hiking trailhead', '登山口'],
};
const TRAILHEAD_SIGN: Category = {
  label: T4('登山口の標識', 'Trailhead sign', '登山口標誌', '登山口标志'),
  phrases: ['trailhead sign', '登山口の標識', '登山口標誌', '登山口标志'],
};
const ROUTE_START: Category = {
  label: T4('ルート起点', 'Route start', '路線起點', '路线起点'),
  phrases: ['route start', 'ルート起点', '路線起點', '路线起点'],
};
const LIFT_STATION: Category = {
  label: T4('リフト駅', 'Lift station', '纜車站', '缆车站'),
  phrases: ['upper chairlift station (open from spring)', 'gondola top station', 'gondola bottom station', 'リフト駅', '纜車站', '缆车站'],
};
/** A start point that the user took from the phone. "Where I am" is soon untrue, and never true for another reader. */
const GPS_POSITION: Category = {
  label: T4('GPSで取得した地点', 'GPS position', 'GPS 定位點', 'GPS 定位点'),
  phrases: ['where i am', '現在地', 'いまの位置', '我現在的位置', '我现在的位置', '目前位置', '当前位置'],
};

const CATEGORY_OF = new Map(
  [PARKING, TRAILHEAD, TRAILHEAD_SIGN, ROUTE_START, LIFT_STATION, GPS_POSITION].flatMap((category) =>
    category.phrases.map((phrase) => [phrase, category] as const),
  ),
);

/**
 * The name of a car park or trailhead in the reader's language. Mappers often write what a place is in place of a name, in
 * any language and several times over; a true name stays as it is.
 */
export function osmPlaceLabel(name: string | null | undefined, kind: string, lang: Lang): string {
  const unnamed = kind === 'parking' ? PARKING : TRAILHEAD;
  if (!name?.trim()) return pickStr(unnamed.label, lang);
  const said = new Set<Category>();
  const parts = name.split(' / ').flatMap((part) => {
    const phrase = part.trim().replace(/\s+/g, ' ').toLowerCase();
    const category = phrase === '' ? unnamed : CATEGORY_OF.get(phrase);
    if (!category) return part;
    if (said.has(category)) return [];
    said.add(category);
    return pickStr(category.label, lang);
  });
  return parts.join(' / ');
}
