import { addDays, dayGap, todayInJapan } from '@/core/calendar';
import { nowMs } from '../clock';

/** A text of the guide service: one field for both forms of Chinese. */
export const text = (ja: string, en: string, zh: string) => ({ ja, en, zh });

const today = (): string => todayInJapan(nowMs());

/** The day on which the board went up. Its events keep their dates from then on. */
let firstDay = today();

/** A time so many days after the board went up. */
const time = (after: number, clock: string): string => `${addDays(firstDay, after)}T${clock}:00+09:00`;

const ORIGIN = 'https://kelvaron.example';
const page = (path: string) => ({ ja: `${ORIGIN}/ja${path}`, en: ORIGIN + path, zh: `${ORIGIN}/zh-Hant${path}` });
const face = (id: string): string => `${ORIGIN}/guides/${id}/photo.svg`;

const JMGA = '日本山岳ガイド協会 / JMGA';

export const GUIDES = [
  {
    id: 'mori',
    name: text('森 千尋', 'Chihiro Mori', '森千尋'),
    bio: text(
      '倶知安に暮らして20年。羊蹄山とニセコの沢を、雪を待ちながら案内します。少人数で、登りはゆっくり。',
      'Twenty winters in Kutchan. I guide Yotei and the valleys around Niseko in small groups, and we climb slowly enough to talk.',
      '在俱知安生活了二十個冬天。帶小團走羊蹄山與二世古的山谷，上坡慢慢走。',
    ),
    baseArea: 'niseko',
    serviceAreas: ['niseko', 'sapporo'],
    langs: ['ja', 'en'],
    quals: [{ body: JMGA, level: '山岳ガイド II', verified: true }],
  },
  {
    id: 'ferris',
    name: text('ノラ・フェリス', 'Nora Ferris', 'Nora Ferris'),
    bio: text(
      '雪崩講習と初めての山行を担当。英語と日本語で。',
      'Avalanche courses and first tours, in English and Japanese.',
      '負責雪崩課程與初次登山滑雪，使用英語和日語。',
    ),
    baseArea: 'niseko',
    serviceAreas: [],
    langs: ['en', 'ja'],
    quals: [{ body: 'Avalanche instructor', level: 'Level 2', verified: true }],
  },
  {
    id: 'kudo',
    name: text('工藤 大地', 'Daichi Kudo', '工藤大地'),
    bio: text(
      '十勝岳連峰の火山と雪を歩いてきました。富良野岳の北面が好きです。',
      'I grew up below the Tokachi volcanoes. Ask me about the north side of Furano-dake.',
      '在十勝岳火山群下長大，最喜歡富良野岳的北面。',
    ),
    baseArea: 'furano',
    serviceAreas: ['asahikawa'],
    langs: ['ja', 'ko'],
    quals: [{ body: JMGA, level: '登山ガイド III', verified: true }],
  },
  {
    id: 'lin',
    name: text('林 雅婷', 'Ya-ting Lin', '林雅婷'),
    bio: text(
      '旭岳を拠点に、台湾と香港からのお客様を中国語で案内しています。',
      'Based at Asahidake. I guide guests from Taiwan and Hong Kong in Chinese.',
      '以旭岳為基地，用中文帶領來自台灣與香港的朋友。',
    ),
    baseArea: 'asahikawa',
    serviceAreas: ['furano'],
    langs: ['zh', 'ja', 'en'],
    quals: [],
  },
].map((guide) => ({ ...guide, photoUrl: face(guide.id), url: page(`/guides/${guide.id}/`) }));

const INTERPRETER = text('英語の通訳が同行します', 'An English interpreter comes along', '有英語口譯同行');

const REGISTRATION = {
  version: 'insurance-2',
  fields: [
    {
      id: 'full_name',
      kind: 'text',
      required: true,
      label: text('氏名（保険の登録用）', 'Full name, for the insurance', '姓名（保險登記用）'),
    },
    { id: 'phone', kind: 'phone', required: true, label: text('当日つながる電話番号', 'Phone number for the day', '當天可聯絡的電話') },
    {
      id: 'height_cm',
      kind: 'number',
      required: false,
      label: text('身長（cm、板のレンタル用）', 'Height in cm, for rental skis', '身高（公分，租雪板用）'),
    },
    {
      id: 'equipment',
      kind: 'choice',
      required: true,
      label: text('道具', 'Equipment', '裝備'),
      options: [
        { id: 'ski', label: text('スキー', 'Skis', '雙板') },
        { id: 'splitboard', label: text('スプリットボード', 'Splitboard', '分離式單板') },
        { id: 'snowshoes', label: text('スノーシュー', 'Snowshoes', '雪鞋') },
      ],
    },
    {
      id: 'terms',
      kind: 'consent',
      required: true,
      label: text(
        '参加の条件\n雪山には雪崩や滑落の危険があり、ガイドがいてもなくなりません。ガイドの判断で中止や行き先の変更があります。',
        'Terms of taking part\nWinter mountains hold dangers, avalanches among them, that no guide can remove. The guide may change the goal or turn back at any time.',
        '參加條件\n雪山有雪崩與滑落等危險，即使有嚮導也無法完全避免。嚮導可隨時更改目的地或折返。',
      ),
    },
  ],
};

type Booking = Record<string, unknown>;
const booking = (more: Booking): Booking => ({
  dateMode: 'fixed',
  languages: ['ja', 'en'],
  interpreterNote: text('', '', ''),
  priceMode: 'fixed',
  payment: 'cash_on_day',
  signupClosesAt: time(2, '18:00'),
  ...more,
});

const candidate = (after: number, start = '07:30', end = '15:30') => ({
  id: `d${after}`,
  startsAt: time(after, start),
  endsAt: time(after, end),
  allDay: false,
});

/** An event as the service describes it, with what only its own page tells. */
export type WireEvent = Record<string, unknown> & {
  id: string;
  guideId: string;
  title: ReturnType<typeof text>;
  capacity?: number;
  status?: string;
  booking?: Booking;
  signup: { mode: string; url?: string };
  body?: ReturnType<typeof text>;
};

const makeEvents = (): WireEvent[] => [
  {
    id: 'yotei-first',
    guideId: 'mori',
    kind: 'group',
    title: text('羊蹄山 はじめての山行', 'A first tour on Mt Yotei', '羊蹄山 初次登山滑雪'),
    summary: text(
      '真狩側の森をゆっくり登り、パウダーを滑ります。シール登高が初めての方へ。',
      'Slowly up through the birches on the Makkari side, and down in powder. For those who have never skinned before.',
      '從真狩側慢慢登上白樺林，再滑粉雪下山。適合第一次用止滑帶爬坡的人。',
    ),
    body: text(
      '登り約3時間、標高差500 m。ゲレンデで連続ターンができる方。',
      'About 3 hours up, 500 m of climbing. You can link turns on any piste.',
      '上坡約 3 小時，爬升 500 公尺。需能在一般雪道連續轉彎。',
    ),
    area: 'niseko',
    terrainId: 'yotei',
    place: { name: '道の駅 真狩フラワーセンター' },
    startsAt: time(4, '07:30'),
    endsAt: time(4, '15:00'),
    capacity: 6,
    priceJpy: 18_000,
    signup: { mode: 'request' },
    booking: booking({ registrationForm: REGISTRATION, interpreterNote: INTERPRETER, signupClosesAt: time(3, '18:00') }),
  },
  {
    id: 'yotei-window',
    guideId: 'mori',
    kind: 'experience',
    title: text('羊蹄山 山頂を狙う一日', 'Mt Yotei to the crater rim', '羊蹄山 挑戰火口緣'),
    summary: text(
      '天気のよい日を一日選び、火口の縁まで登ります。',
      'We wait for the best day of the week and climb to the rim of the crater.',
      '挑選一週中天氣最好的一天，登上火口緣。',
    ),
    area: 'niseko',
    terrainId: 'yotei',
    place: { name: '半月湖 駐車場' },
    startsAt: time(5, '06:00'),
    priceJpy: 32_000,
    signup: { mode: 'request' },
    booking: booking({
      dateMode: 'candidates',
      dates: [candidate(5, '06:00', '16:00'), candidate(6, '06:00', '16:00'), candidate(8, '06:00', '16:00')],
      dateNote: text('2日前の18時までに決めます', 'Decided by 18:00 two days before', '最晚兩天前 18:00 決定'),
    }),
  },
  {
    id: 'companion-rescue',
    guideId: 'ferris',
    kind: 'lecture',
    title: text('仲間を捜す：ビーコン講習', 'Companion rescue: a day with the beacon', '同伴搜救：雪崩信標課程'),
    summary: text(
      '捜索、プロービング、掘り出しを何度も練習します。',
      'Search, probe, dig: again and again, until your hands know it.',
      '反覆練習搜尋、探測與挖掘，直到雙手記住。',
    ),
    area: 'niseko',
    place: { name: '倶知安町 旭ヶ丘公園' },
    startsAt: time(2, '09:00'),
    endsAt: time(2, '15:00'),
    capacity: 10,
    priceJpy: 9000,
    signup: { mode: 'request' },
    booking: booking({ languages: ['en', 'ja'], signupClosesAt: time(1, '20:00') }),
  },
  {
    id: 'furano-north',
    guideId: 'kudo',
    kind: 'group',
    title: text('富良野岳 北尾根', 'Furano-dake by the north ridge', '富良野岳 北稜'),
    summary: text(
      '風の弱い日を選んで北尾根へ。健脚向き。',
      'Onto the north ridge on a day with little wind. For strong legs.',
      '挑選風小的日子上北稜，適合體力好的人。',
    ),
    area: 'furano',
    terrainId: 'furanodake',
    place: { name: '十勝岳温泉 凌雲閣' },
    startsAt: time(3, '07:00'),
    capacity: 5,
    priceJpy: 22_000,
    signup: { mode: 'request' },
    booking: booking({
      dateMode: 'candidates',
      dates: [3, 4, 9, 10, 16].map((after) => candidate(after, after > 8 ? '06:30' : '07:00')),
      languages: ['ja', 'ko'],
    }),
  },
  {
    id: 'asahidake-lin',
    guideId: 'lin',
    kind: 'experience',
    title: text('旭岳 中国語で滑る一日', 'Asahidake, guided in Chinese', '旭岳 中文嚮導滑雪日'),
    summary: text('', '', '搭纜車到姿見，再用止滑帶往盤之澤。全程中文。'),
    area: 'asahikawa',
    terrainId: 'asahidake',
    place: { name: '旭岳ロープウェイ 山麓駅' },
    startsAt: time(6, '08:30'),
    capacity: 6,
    priceJpy: 20_000,
    signup: { mode: 'request' },
    booking: booking({
      dateMode: 'candidates',
      dates: [candidate(6, '08:30'), candidate(7, '08:30')],
      confirmedDateId: 'd7',
      languages: ['zh', 'ja'],
      signupClosesAt: time(6, '12:00'),
    }),
  },
  {
    id: 'hut-evening',
    guideId: 'mori',
    kind: 'meetup',
    title: text('山小屋の夜：今週の雪を話す', 'An evening on this week’s snow', '山屋之夜：聊聊本週的雪'),
    summary: text('温かい飲み物つき。どなたでも。', 'Something warm to drink, and everybody is welcome.', '提供熱飲，歡迎所有人。'),
    area: 'niseko',
    place: { name: '比羅夫 薪ストーブの家' },
    startsAt: time(0, '19:00'),
    endsAt: time(0, '21:00'),
    signup: { mode: 'request' },
    booking: booking({ priceMode: 'free', payment: 'none', signupClosesAt: time(0, '18:59') }),
  },
  {
    id: 'hut-to-hut',
    guideId: 'kudo',
    kind: 'activity',
    title: text('十勝岳 小屋泊まりの三日間', 'Three days from hut to hut below Tokachi-dake', '十勝岳 山屋三日行'),
    summary: text('出発しました。次回は2月です。', 'On its way. The next one is in February.', '已經出發，下一梯在二月。'),
    area: 'furano',
    place: { name: '白銀荘' },
    startsAt: time(-1, '08:00'),
    endsAt: time(1, '15:00'),
    capacity: 4,
    priceJpy: 78_000,
    signup: { mode: 'request' },
    booking: booking({ signupClosesAt: time(-3, '18:00') }),
  },
  {
    id: 'snow-pit',
    guideId: 'ferris',
    kind: 'lecture',
    title: text('積雪を読む：ピット観察', 'Reading the snow: dig a pit', '讀懂積雪：挖雪坑'),
    summary: text('満席です。', 'This one is full.', '已額滿。'),
    area: 'niseko',
    place: { name: '五色温泉' },
    startsAt: time(9, '09:00'),
    endsAt: time(9, '13:00'),
    capacity: 1,
    taken: 1,
    signup: { mode: 'request' },
    booking: booking({ priceMode: 'tbd', payment: null }),
  },
  {
    id: 'powder-festival',
    guideId: 'lin',
    kind: 'activity',
    title: text('大雪山 冬の山まつり', 'Daisetsuzan winter mountain festival', '大雪山冬季山祭'),
    summary: text('申し込みは主催者のページで。', 'Sign up on the organisers’ own page.', '請在主辦單位的網頁報名。'),
    area: 'asahikawa',
    place: { name: '東川町 道草館' },
    startsAt: time(11, '00:00'),
    endsAt: time(12, '00:00'),
    allDay: true,
    signup: { mode: 'external', url: `${ORIGIN}/festival/` },
  },
  {
    id: 'ski-repair',
    guideId: 'mori',
    kind: 'meetup',
    title: text('板の手入れ教室', 'Mend your own skis', '自己保養雪板'),
    summary: text('予約はいりません。板を持ってきてください。', 'No sign-up, just bring your skis.', '不用報名，帶雪板來就好。'),
    area: 'niseko',
    place: { name: '倶知安駅前 市民ホール' },
    startsAt: time(13, '18:00'),
    signup: { mode: 'none' },
  },
];

let events: WireEvent[] | null = null;

/** Most events are over by then, and there is a new board. */
const BOARD_LASTS_DAYS = 10;

/** The events as they stand: what the guides change stays changed. */
export function allEvents(): WireEvent[] {
  if (events && dayGap(firstDay, today()) <= BOARD_LASTS_DAYS) return events;
  firstDay = today();
  events = makeEvents();
  return events;
}

export const guideOf = (event: WireEvent) => GUIDES.find(({ id }) => id === event.guideId)!;

export function forgetEvents(): void {
  events = null;
}
