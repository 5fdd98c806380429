import { janBulletinUrl, jmaForecastUrl, jmaVolcanoUrl, SITES } from '@/core/sites';

export type AreaSourceKind = 'webcam' | 'weather' | 'volcano' | 'transport' | 'road' | 'bulletin' | 'link';

/** What the app may do with a page. It only ever links to it. */
type License = 'gov-open' | 'link-out' | 'proprietary-linkonly';

/** An outside page about a peak. Label and note hold Japanese, " / " and English and are shown as they are. */
export type AreaSource = {
  readonly kind: AreaSourceKind;
  readonly label: string;
  readonly url: string;
  /** The day on which the link was last confirmed. */
  readonly asOf: string;
  readonly license: License;
  /** The freshness limit that governs what the page says. */
  readonly clock: 'reference' | 'transcript' | 'alert';
  readonly note?: string;
};

function source(kind: AreaSourceKind, license: License, label: string, url: string, note?: string): AreaSource {
  const clock = kind === 'bulletin' ? 'transcript' : kind === 'volcano' ? 'alert' : 'reference';
  return { kind, label, url, asOf: '2026-09-05', license, clock, ...(note && { note }) };
}

const weather = (ja: string, en: string, areaCode: string) =>
  source(
    'weather',
    'gov-open',
    `気象庁 ${ja}予報 / JMA ${en} forecast`,
    jmaForecastUrl(areaCode),
    '市町村予報（山頂予報ではない） / municipal forecast, not a summit forecast',
  );

const volcano = (label: string, code: string) => source('volcano', 'gov-open', label, jmaVolcanoUrl(code));

const bulletin = (label: string, url: string) =>
  source('bulletin', 'link-out', label, url, '季節運用・発行日の原文を読む / seasonal; read the issued original');

/** The pages that the peaks of the catalogue link to. Several peaks share most of them. */
export const SOURCES = {
  makkariForecast: weather('真狩村', 'Makkari', '0139600'),
  higashikawaForecast: weather('東川町', 'Higashikawa', '0145800'),
  rusutsuForecast: weather('留寿都村', 'Rusutsu', '0139700'),
  bieiForecast: weather('美瑛町', 'Biei', '0145900'),
  nisekoForecast: weather('ニセコ町', 'Niseko', '0139500'),
  rankoshiForecast: weather('蘭越町', 'Rankoshi', '0139400'),
  akaigawaForecast: weather('赤井川村', 'Akaigawa', '0140900'),
  sapporoForecast: weather('札幌市', 'Sapporo', '0110000'),
  kamifuranoForecast: weather('上富良野町', 'Kamifurano', '0146000'),
  kamikawaForecast: weather('上川町', 'Kamikawa', '0145700'),
  rishirifujiForecast: weather('利尻富士町', 'Rishirifuji', '0151900'),

  taisetsuzanVolcano: volcano('気象庁 大雪山火山情報 / JMA Taisetsuzan volcano', '107'),
  tokachidakeVolcano: volcano('気象庁 十勝岳火山 / JMA Tokachidake volcano', '108'),
  nisekoVolcano: volcano('気象庁 ニセコ火山 / JMA Niseko volcano', '118'),

  southWestBulletin: bulletin('JAN ニセコ・羊蹄・余市 / JAN SW Hokkaido bulletin', janBulletinUrl('area_id=6')),
  yoichiBulletin: bulletin('JAN ニセコ・羊蹄・余市 / JAN Niseko–Yotei–Yoichi bulletin', janBulletinUrl('area_id=6')),
  daisetsuTokachiBulletin: bulletin('JAN 大雪・十勝雪崩情報 / JAN Daisetsu–Tokachi bulletin', janBulletinUrl('area_id=7')),
  nisekoBulletin: bulletin('ニセコ雪崩情報 / Niseko Avalanche Info', `${SITES.nisekoAvalanche}/`),

  makkariCam: source('webcam', 'link-out', '真狩村ライブカメラ / Makkari live cam', `${SITES.makkariVillage}/`),
  asahidakeCam: source('webcam', 'proprietary-linkonly', '旭岳ライブカメラ / Asahidake live cam', `${SITES.asahidakeRopeway}/ja/`),
  rusutsuCams: source(
    'webcam',
    'proprietary-linkonly',
    'ルスツ ライブカメラ / Rusutsu live cams',
    `${SITES.rusutsu}/en/live-mountain-cams/`,
    '降雪カメラは冬期のみ / snowfall cam winter only',
  ),
  kamifuranoCams: source(
    'webcam',
    'link-out',
    '上富良野 ライブカメラ / Kamifurano live cams',
    `${SITES.kamifuranoTown}/`,
    '十勝岳温泉東西 / Tokachidake Onsen east and west',
  ),
  nisekoCams: source(
    'webcam',
    'proprietary-linkonly',
    'ニセコユナイテッド ライブカメラ / Niseko United cams',
    `${SITES.nisekoUnited}/ja/livecamera/`,
  ),
  kiroroCams: source('webcam', 'proprietary-linkonly', 'キロロ ライブカメラ / Kiroro live cams', `${SITES.kiroro}/livecamera/`),
  kurodakeCams: source('webcam', 'proprietary-linkonly', '黒岳ライブカメラ / Kurodake live cams', `${SITES.kurodakeRopeway}/kurodake/`),
  rishiriCam: source('webcam', 'link-out', '利尻町 リアルタイム利尻山 / Live Mt Rishiri', `${SITES.rishiriTown}/`),

  asahidakeRopeway: source(
    'transport',
    'proprietary-linkonly',
    '旭岳ロープウェイ運行 / Asahidake Ropeway',
    `${SITES.asahidakeRopeway}/ja/#SCHEDULE`,
  ),
  rusutsuLifts: source(
    'transport',
    'proprietary-linkonly',
    'ルスツ リフト運行 / Rusutsu lift status',
    `${SITES.rusutsu}/lift-and-trail-status/`,
  ),
  tokachidakeBus: source(
    'transport',
    'link-out',
    '上富良野町営バス 十勝岳線 / Tokachidake bus',
    `${SITES.kamifuranoTown}/index.php?id=1522`,
  ),
  nisekoLifts: source(
    'transport',
    'proprietary-linkonly',
    'ニセコ リフト運行 / Niseko lift status',
    `${SITES.nisekoUnited}/ja/niseko-lift-status/`,
  ),
  kiroroLifts: source('transport', 'proprietary-linkonly', 'キロロ リフト運行 / Kiroro lift status', `${SITES.kiroro}/ja/dashboard/`),
  rishiriFerry: source('transport', 'proprietary-linkonly', 'ハートランドフェリー 運航状況 / Ferry status', `${SITES.ferry}/status/`),

  yoteiWinterAccess: source('link', 'link-out', '羊蹄山 冬期入山案内 / Mt Yotei winter access', `${SITES.kutchanTown}/tourism/yoteizan/`),
  higashikawaSafety: source(
    'link',
    'link-out',
    '東川町 旭岳冬山安全 / Higashikawa winter safety',
    `${SITES.higashikawaTown}/portal/meguru/information/261`,
  ),
  rusutsuRules: source(
    'link',
    'proprietary-linkonly',
    'ルスツ 安全・利用規約 / Rusutsu safety & rules',
    `${SITES.rusutsu}/safety-management/`,
    'リゾート管理区域のみ / resort-controlled terrain only',
  ),
  tokachiTrails: source('link', 'link-out', '上富良野町 十勝岳連峰登山案内 / Tokachi Range trail guide', `${SITES.kamifuranoTown}/`),
  nisekoRules: source('link', 'link-out', 'ニセコルール / Niseko Rules', `${SITES.nisekoTown}/sightseeing/rules/`),
  nisekoParkRules: source('link', 'link-out', 'ニセコ国定公園 管理・規制 / Niseko park rules', `${SITES.shiribeshiOffice}/`),
  kiroroRules: source(
    'link',
    'proprietary-linkonly',
    'キロロ バックカントリー規定 / Kiroro backcountry rules',
    `${SITES.kiroro}/ja/?p=2013`,
  ),
  muineTrail: source('link', 'gov-open', '林野庁 無意根山歩道規制 / Forestry Muine trail access', `${SITES.forestryAgency}/hokkaido/`),
  kurodakeEntry: source(
    'link',
    'proprietary-linkonly',
    '黒岳 管理区域外入山案内 / Kurodake backcountry entry',
    `${SITES.kurodakeRopeway}/kurodake/ski_slope/`,
  ),
  rishiriRules: source('link', 'link-out', '利尻ルール / Rishiri rules', `${SITES.rishirifujiTown}/rishirifuji/1398.htm`),
  rishiriSafety: source(
    'link',
    'link-out',
    '利尻富士町 BC安全情報 / Rishiri BC safety',
    `${SITES.rishirifujiTown}/rishirifuji/1400.htm`,
    '安全ガイド・雪崩予報ではない / safety guidance, not an avalanche bulletin',
  ),
} as const satisfies Record<string, AreaSource>;

/** Road status, with the roads that matter for the peak. */
export const mlitRoads = (note?: string): AreaSource =>
  source('road', 'link-out', '国交省 道路情報 / MLIT road status', `${SITES.mlitRoads}/roadinfo/pc/`, note);

export const hokkaidoRoads = (note: string): AreaSource =>
  source('road', 'link-out', '北の道ナビ / Hokkaido road info', `${SITES.hokkaidoRoads}/navi/`, note);
