import { jmaVolcanoUrl, SITES } from '@/core/sites';
import { type LocalizedText, T4 } from '@/core/text/text';

/** One way onto a peak: a ski resort's gate to the backcountry, or a trailhead. */
export type AccessEntry = {
  readonly id: string;
  readonly areaId: string;
  readonly kind: 'resort-gate' | 'trailhead';
  readonly name: LocalizedText;
  readonly lat: number;
  readonly lon: number;
  readonly coordinateKind: 'map-derived-approximation' | 'official-point' | 'nearby-official-marker';
  readonly leadsTo: LocalizedText;
  readonly managingBody: { readonly name: LocalizedText; readonly url: string };
  /** The page that tells whether it is open. */
  readonly checkToday: { readonly url: string; readonly checkKind: 'resort-gate-board' | 'municipality' | 'jma' };
  /** The day on which the entry was last confirmed. */
  readonly asOf: string;
};

export type LiftOperator = {
  readonly operator: LocalizedText;
  readonly kind: 'ropeway';
  readonly hours: { readonly open: string; readonly close: string } | null;
  readonly intervalMin: number | null;
  readonly season: LocalizedText | null;
  readonly source: { readonly url: string; readonly grade: 'official' };
  readonly asOf: string;
};

/** A peak whose way in has no position good enough to show. */
export type PendingEntrance = { readonly areaId: string; readonly mountain: string; readonly missing: string };

const NISEKO_PATROLS = {
  name: T4('ニセコ各スキー場パトロール', 'Niseko resort ski patrols', '二世古各滑雪場巡邏隊', '二世古各滑雪场巡逻队'),
  url: `${SITES.nisekoUnited}/en/news/nisekos-backcountry-system-explained/`,
};

const nisekoGate = (number: number, lat: number, lon: number, name: LocalizedText, leadsTo: LocalizedText): AccessEntry => ({
  id: `niseko-g${number}`,
  areaId: 'annupuri',
  kind: 'resort-gate',
  name,
  lat,
  lon,
  coordinateKind: 'map-derived-approximation',
  leadsTo,
  managingBody: NISEKO_PATROLS,
  checkToday: { url: `${SITES.nisekoAvalanche}/`, checkKind: 'resort-gate-board' },
  asOf: '2026-09-05',
});

const yoteiTrailhead = (
  place: string,
  lat: number,
  lon: number,
  name: LocalizedText,
  leadsTo: LocalizedText,
  managingBody: AccessEntry['managingBody'],
): AccessEntry => ({
  id: `yotei-${place}`,
  areaId: 'yotei',
  kind: 'trailhead',
  name,
  lat,
  lon,
  coordinateKind: 'map-derived-approximation',
  leadsTo,
  managingBody,
  checkToday: { url: `${SITES.kutchanTown}/tourism/yoteizan/news/`, checkKind: 'municipality' },
  asOf: '2026-09-05',
});

const WAKASA_RESORT = T4('ワカサリゾート株式会社', 'WAKASARESORT Co., Ltd.', 'WAKASARESORT 株式會社', 'WAKASARESORT 株式会社');
const RINYU_KANKO = T4('りんゆう観光', 'Rinyu Kanko', 'Rinyu 觀光', 'Rinyu 观光');
const TOKACHIDAKE_ACTIVITY = { url: jmaVolcanoUrl('108'), checkKind: 'jma' } as const;

export const AREA_ENTRIES: Readonly<Record<string, readonly AccessEntry[]>> = {
  annupuri: [
    nisekoGate(
      1,
      42.86741,
      140.66044,
      T4('G1 L字ゲート', 'G1 L-ji gate', 'G1 L 字閘門', 'G1 L 字闸门'),
      T4(
        'ニセコアンヌプリスキー場の西側の樹林帯',
        'Trees west of Niseko Annupuri resort',
        '二世古安努普利滑雪場西側的樹林',
        '二世古安努普利滑雪场西侧的树林',
      ),
    ),
    nisekoGate(
      2,
      42.86919,
      140.66097,
      T4('G2 アンヌプリ山頂ゲート', 'G2 Annupuri peak gate', 'G2 安努普利山頂閘門', 'G2 安努普利山顶闸门'),
      T4('バックボウル（鉱山の沢）方面', 'Backbowl (Kozan-no-sawa) direction', 'Backbowl（礦山之澤）方向', 'Backbowl（矿山之泽）方向'),
    ),
    nisekoGate(
      3,
      42.87135,
      140.66183,
      T4('G3 ヒラフ山頂ゲート', 'G3 Hirafu peak gate', 'G3 比羅夫山頂閘門', 'G3 比罗夫山顶闸门'),
      T4(
        '東尾根・北壁・バックボウル（鉱山の沢）',
        'East Ridge, North Face, and Backbowl (Kozan-no-sawa)',
        '東稜、北壁與 Backbowl（礦山之澤）',
        '东棱、北壁与 Backbowl（矿山之泽）',
      ),
    ),
    nisekoGate(
      4,
      42.87279,
      140.66197,
      T4('G4 藤原の沢ゲート', 'G4 Fujiwara gate', 'G4 藤原之澤閘門', 'G4 藤原之泽闸门'),
      T4('東尾根・藤原の沢', 'East Ridge and Fujiwara-no-sawa', '東稜與藤原之澤', '东棱与藤原之泽'),
    ),
    nisekoGate(
      5,
      42.87341,
      140.66675,
      T4('G5 花園ゲート', 'G5 Hanazono gate', 'G5 花園閘門', 'G5 花园闸门'),
      T4('東尾根方面', 'East Ridge direction', '東稜方向', '东棱方向'),
    ),
    nisekoGate(
      6,
      42.86293,
      140.6332,
      T4('G6 モイワ山頂ゲート', 'G6 Moiwa peak gate', 'G6 Moiwa 山頂閘門', 'G6 Moiwa 山顶闸门'),
      T4(
        '見返りの沢・アンヌプリ西面・五色温泉周辺',
        'Mikaeri-no-sawa, Annupuri west face, and Goshiki Onsen area',
        '見返之澤、安努普利西面與五色溫泉一帶',
        '见返之泽、安努普利西面与五色温泉一带',
      ),
    ),
    nisekoGate(
      7,
      42.85924,
      140.65798,
      T4('G7 ええ沢ゲート', 'G7 Ee-sawa gate', 'G7 Ee 澤閘門', 'G7 Ee 泽闸门'),
      T4('ええ沢', 'Ee-sawa', 'Ee 澤', 'Ee 泽'),
    ),
    nisekoGate(
      8,
      42.86467,
      140.66006,
      T4('G8 8番ゲート', 'G8 Hachi-ban gate', 'G8 8 號閘門', 'G8 8 号闸门'),
      T4('大沢の下部', 'Lower O-sawa', '大澤下部', '大泽下部'),
    ),
    nisekoGate(
      9,
      42.87656,
      140.6785,
      T4('G9 ウォーターフォールゲート', 'G9 Waterfall gate', 'G9 瀑布閘門', 'G9 瀑布闸门'),
      T4('滝のある沢', 'The waterfall gully', '有瀑布的溪溝', '有瀑布的溪沟'),
    ),
    nisekoGate(
      10,
      42.86223,
      140.63177,
      T4('G10 アンベツゲート', 'G10 Anbetsu gate', 'G10 Anbetsu 閘門', 'G10 Anbetsu 闸门'),
      T4(
        'アンベツゲートの先の斜面（具体的な行き先は記載なし）',
        'Terrain beyond Anbetsu Gate (specific destination not stated)',
        'Anbetsu 閘門外的地形（未載明具體去向）',
        'Anbetsu 闸门外的地形（未载明具体去向）',
      ),
    ),
    nisekoGate(
      11,
      42.86267,
      140.66713,
      T4('G11 ニセコビレッジゲート', 'G11 Niseko Village gate', 'G11 Niseko Village 閘門', 'G11 Niseko Village 闸门'),
      T4(
        '水野の沢（立入制限のある管理区域）',
        'Mizuno-no-sawa Limited Access Controlled Area',
        '水野之澤（限制進入的管理區域）',
        '水野之泽（限制进入的管理区域）',
      ),
    ),
  ],
  yotei: [
    yoteiTrailhead(
      'kutchan-hirafu',
      42.84576,
      140.75977,
      T4('倶知安ひらふコース登山口', 'Kutchan-Hirafu Route Trailhead', '俱知安比羅夫路線登山口', '俱知安比罗夫路线登山口'),
      T4(
        '倶知安ひらふコースで羊蹄山の火口縁と最高点へ',
        'Mt Yotei crater rim and highest point via the Kutchan-Hirafu route',
        '經俱知安比羅夫路線到羊蹄山火口緣與最高點',
        '经俱知安比罗夫路线到羊蹄山火口缘与最高点',
      ),
      {
        name: T4(
          '倶知安町観光商工課観光係',
          'Kutchan Town Tourism and Commerce Division',
          '俱知安町觀光商工課觀光係',
          '俱知安町观光商工课观光系',
        ),
        url: `${SITES.kutchanTown}/tourism/yoteizan/gate-yotei/`,
      },
    ),
    yoteiTrailhead(
      'makkari',
      42.79774,
      140.7869,
      T4('真狩コース登山口', 'Makkari Route Trailhead', '真狩路線登山口', '真狩路线登山口'),
      T4(
        '真狩コースで羊蹄山の火口縁と最高点へ',
        'Mt Yotei crater rim and highest point via the Makkari route',
        '經真狩路線到羊蹄山火口緣與最高點',
        '经真狩路线到羊蹄山火口缘与最高点',
      ),
      {
        name: T4(
          '真狩村企画情報課商工観光係',
          'Makkari Village Planning and Information Division, Commerce and Tourism Section',
          '真狩村企劃情報課商工觀光係',
          '真狩村企划情报课商工观光系',
        ),
        url: `${SITES.makkariVillage}/kanko/yoteizan_info/tozan/course/tozanguchi/`,
      },
    ),
    yoteiTrailhead(
      'kyogoku',
      42.84382,
      140.84829,
      T4('京極コース登山口', 'Kyogoku Route Trailhead', '京極路線登山口', '京极路线登山口'),
      T4(
        '京極コースで羊蹄山の最高点へ',
        'Mt Yotei highest point via the Kyogoku route',
        '經京極路線到羊蹄山最高點',
        '经京极路线到羊蹄山最高点',
      ),
      {
        name: T4(
          '京極町商工観光課商工観光係',
          'Kyogoku Town Commerce and Tourism Division',
          '京極町商工觀光課商工觀光係',
          '京极町商工观光课商工观光系',
        ),
        url: `${SITES.kyogokuTown}/page/1116.html`,
      },
    ),
    yoteiTrailhead(
      'kimobetsu',
      42.81025,
      140.85642,
      T4('喜茂別コース登山口', 'Kimobetsu Route Trailhead', '喜茂別路線登山口', '喜茂别路线登山口'),
      T4(
        '喜茂別コースで羊蹄山の最高点へ',
        'Mt Yotei highest point via the Kimobetsu route',
        '經喜茂別路線到羊蹄山最高點',
        '经喜茂别路线到羊蹄山最高点',
      ),
      {
        name: T4(
          '喜茂別町まちづくり振興課',
          'Kimobetsu Town Community Development Promotion Division',
          '喜茂別町社區營造振興課',
          '喜茂别町社区营造振兴课',
        ),
        url: `${SITES.kimobetsuTown}/tourism/detail.php?content=189`,
      },
    ),
  ],
  asahidake: [
    {
      id: 'asahidake-sugatami',
      areaId: 'asahidake',
      kind: 'trailhead',
      name: T4('旭岳ロープウェイ姿見駅', 'Asahidake Ropeway Sugatami Station', '旭岳纜車姿見站', '旭岳缆车姿见站'),
      lat: 43.66389,
      lon: 142.82499,
      coordinateKind: 'official-point',
      leadsTo: T4(
        '姿見の池の遊歩道と旭岳山頂への登山道',
        'Sugatami Pond path and the climbing trail toward Asahidake summit',
        '姿見之池步道與通往旭岳山頂的登山道',
        '姿见之池步道与通往旭岳山顶的登山道',
      ),
      managingBody: { name: WAKASA_RESORT, url: `${SITES.asahidakeRopeway}/en/` },
      checkToday: { url: `${SITES.asahidakeRopeway}/en/`, checkKind: 'resort-gate-board' },
      asOf: '2026-09-05',
    },
  ],
  tokachidake: [
    {
      id: 'tokachidake-bogakudai',
      areaId: 'tokachidake',
      kind: 'trailhead',
      name: T4('十勝岳望岳台', 'Tokachidake Bogakudai', '十勝岳望岳台', '十胜岳望岳台'),
      lat: 43.4477,
      lon: 142.64941,
      coordinateKind: 'nearby-official-marker',
      leadsTo: T4(
        '避難小屋を経て十勝岳の山頂方面へ',
        'The Tokachidake route via the shelter hut toward the summit area',
        '經避難小屋通往十勝岳山頂一帶的路線',
        '经避难小屋通往十胜岳山顶一带的路线',
      ),
      managingBody: {
        name: T4('上川中部森林管理署', 'Kamikawa Chubu Forest Management Office', '上川中部森林管理署', '上川中部森林管理署'),
        url: `${SITES.forestryAgency}/hokkaido/kamikawatyubu/`,
      },
      checkToday: TOKACHIDAKE_ACTIVITY,
      asOf: '2026-09-05',
    },
  ],
  kurodake: [
    {
      id: 'kurodake-station',
      areaId: 'kurodake',
      kind: 'trailhead',
      name: T4(
        '黒岳駅（層雲峡・黒岳ロープウェイ）',
        'Kurodake Station (Sounkyo–Kurodake Ropeway)',
        '黑岳站（層雲峽／黑岳纜車）',
        '黑岳站（层云峡／黑岳缆车）',
      ),
      lat: 43.71108,
      lon: 142.94044,
      coordinateKind: 'official-point',
      leadsTo: T4(
        '黒岳の登山道と大雪山縦走路',
        'The Kurodake climbing trail and the Daisetsuzan traverse',
        '黑岳登山道與大雪山縱走路線',
        '黑岳登山道与大雪山纵走路线',
      ),
      managingBody: { name: RINYU_KANKO, url: `${SITES.kurodakeRopeway}/kurodake/about` },
      checkToday: { url: `${SITES.kurodakeRopeway}/kurodake/`, checkKind: 'resort-gate-board' },
      asOf: '2026-09-22',
    },
  ],
  furanodake: [
    {
      id: 'furanodake-tokachidake-onsen',
      areaId: 'furanodake',
      kind: 'trailhead',
      name: T4(
        '十勝岳温泉登山口（凌雲閣）',
        'Tokachidake Onsen Trailhead (Ryounkaku)',
        '十勝岳溫泉登山口（凌雲閣）',
        '十胜岳温泉登山口（凌云阁）',
      ),
      lat: 43.41467,
      lon: 142.63988,
      coordinateKind: 'official-point',
      leadsTo: T4(
        '富良野岳・上ホロカメットク山への登山道',
        'The climbing trail toward Furano-dake and Kami-Horokametok-yama',
        '通往富良野岳與上 Horokamettoku 山的登山道',
        '通往富良野岳与上 Horokamettoku 山的登山道',
      ),
      managingBody: {
        name: T4(
          'かみふらの十勝岳観光協会',
          'Kamifurano-Tokachidake Tourism Association',
          '上富良野十勝岳觀光協會',
          '上富良野十胜岳观光协会',
        ),
        url: `${SITES.tokachidakeTourism}/`,
      },
      checkToday: TOKACHIDAKE_ACTIVITY,
      asOf: '2026-09-22',
    },
  ],
};

const season = (ja: string, en: string, zhHant: string, zhHans: string): LocalizedText =>
  T4(
    `例年 ${ja}（毎季 公式頁で要確認）`,
    `Typically ${en} (confirm the current season on the operator’s page)`,
    `往年${zhHant}（每季請在官方網頁確認）`,
    `往年${zhHans}（每季请在官方网页确认）`,
  );

const ropeway = (operator: LocalizedText, url: string, months: LocalizedText): LiftOperator => ({
  operator,
  kind: 'ropeway',
  hours: null,
  intervalMin: null,
  season: months,
  source: { url, grade: 'official' },
  asOf: '2026-09-22',
});

export const AREA_LIFTS: Readonly<Record<string, readonly LiftOperator[]>> = {
  asahidake: [
    ropeway(
      WAKASA_RESORT,
      `${SITES.asahidakeRopeway}/`,
      season('12月中旬〜5月上旬', 'mid-December to early May', ' 12 月中旬至 5 月上旬', ' 12 月中旬至 5 月上旬'),
    ),
  ],
  kurodake: [
    ropeway(
      RINYU_KANKO,
      `${SITES.kurodakeRopeway}/kurodake/about`,
      season('12月上旬〜5月上旬', 'early December to early May', ' 12 月上旬至 5 月上旬', ' 12 月上旬至 5 月上旬'),
    ),
  ],
};

const pending = (areaId: string, mountain: string): PendingEntrance => ({
  areaId,
  mountain,
  missing: 'No official-grade coordinate of its access point is on file.',
});

/** Kept for whoever completes the entries; no screen shows it. */
export const PENDING_ENTRANCES: readonly PendingEntrance[] = [
  pending('shiribetsudake', '尻別岳 Shiribetsu-dake'),
  pending('yoichidake', '余市岳 Yoichi-dake'),
  pending('muineyama', '無意根山 Muine-yama'),
  pending('sandanyama', '三段山 Sandan-yama'),
  pending('rishiri', '利尻山 Rishiri-zan'),
  pending('iwaonupuri', 'イワオヌプリ Iwaonupuri'),
  pending('chisenupuri', 'チセヌプリ Chisenupuri'),
  pending('mekunnaidake', '目国内岳 Mekunnai-dake'),
];
