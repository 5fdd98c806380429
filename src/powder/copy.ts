import { T4 } from '@/core/text/text';
import { WORDS } from '@/core/text/words';
import type { ResortCam } from './resorts';

export const POWDER_REASONS = {
  newSnow: T4('新雪{}cm', '{}cm new', '新雪{}cm', '新雪{}cm'),
  noSnow: T4('直近降雪なし', 'no recent snow', '近日無新雪', '近日无新雪'),
  /** The temperature it fell at, and 0 to 100. */
  dryness: T4('{}°C 乾き度{}', '{}°C dryness {}', '{}°C 乾粉度{}', '{}°C 干粉度{}'),
  rain: T4('雨を伴った', 'rain-on-snow', '曾降雨', '曾降雨'),
  thaw: T4('融解後に再凍結', 'post-storm thaw', '曾回暖', '曾回暖'),
  windy: T4('降雪時に強風', 'windy during storm', '降雪時風大', '降雪时风大'),
  calm: T4('風は穏やか', 'calm wind', '風弱', '风弱'),
};

export const POWDER_COPY = {
  title: T4('パウダーランキング', 'Powder ranking', '粉雪排行', '粉雪排行'),
  subEstimate: T4('推定・更新', 'Est. · updated', '推估・更新', '推估・更新'),
  subOffline: T4('オフライン・保存分', 'Offline — cached', '離線・已儲存', '离线・已保存'),
  segRanking: T4('ランキング', 'Ranking', '排行', '排行'),
  segResort: T4('ゲレンデ確認', 'Check the resort', '查看雪場', '查看雪场'),
  trendCaption: T4(
    '新雪の推移・観測7日+予報',
    'New-snow trend — 7d observed + forecast',
    '新雪變化・觀測 7 天＋預報',
    '新雪变化・观测 7 天＋预报',
  ),
  seeOnMap: T4('この山を見る', 'See this mountain on the map', '在地圖上看這座山', '在地图上看这座山'),
  officialSite: T4('公式サイト', 'Official site', '官方網站', '官方网站'),
  snowReport: T4('公式ゲレンデ情報', 'Official snow report', '官方雪場資訊', '官方雪场信息'),
  camsLabel: T4('ライブカメラ', 'Live cams', '即時影像', '实时影像'),
  footAttribution: T4(
    'Open-Meteo による推定値です。公式のゲレンデ情報が優先します。',
    'Open-Meteo estimate — official resort status is the authority.',
    'Open-Meteo 推估值，請以雪場官方資訊為準。',
    'Open-Meteo 推估值，请以雪场官方信息为准。',
  ),
  emptyLoadingTitle: T4('読み込み中…', 'Loading…', '載入中…', '加载中…'),
  emptyOfflineTitle: T4('オフラインです', 'You are offline', '目前離線', '当前离线'),
  emptyOfflineNote: T4(
    'ランキングはネット接続時に表示されます。',
    'The ranking appears once you have a connection.',
    '連上網路後會顯示排行。',
    '联网后会显示排行。',
  ),
  emptyOffseasonTitle: T4('シーズンオフです', 'Off-season', '非雪季', '非雪季'),
  emptyOffseasonNote: T4(
    'パウダーランキングは12月の開幕時に再開します。',
    'The powder ranking returns when the season opens in December.',
    '粉雪排行將於 12 月雪季開始時恢復。',
    '粉雪排行将于 12 月雪季开始时恢复。',
  ),
  emptyErrorTitle: T4('取得できませんでした', 'Could not load', '無法取得資料', '无法获取数据'),
  emptyErrorNote: T4(
    '気象データを取得できませんでした。しばらくしてからもう一度お試しください。',
    'Could not fetch weather data. Please try again in a while.',
    '無法取得氣象資料，請稍後再試。',
    '无法获取气象数据，请稍后再试。',
  ),
  noRowTitle: T4('この雪場のデータはありません', 'No data for this resort right now', '目前沒有這座雪場的資料', '目前没有这座雪场的数据'),
  retry: WORDS.retry,
};

export const CAM_KIND: Record<ResortCam['kind'], ReturnType<typeof T4>> = {
  'youtube-live': T4('ライブ配信', 'Live stream', '直播', '直播'),
  page: T4('ウェブページ', 'Webpage', '網頁', '网页'),
  still: T4('静止画', 'Still image', '靜態影像', '静态图像'),
};
