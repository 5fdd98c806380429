import { T4 } from '@/core/text/text';
import { WORDS } from '@/core/text/words';

export const AREA_LABELS = {
  niseko: T4('ニセコ・羊蹄', 'Niseko / Yotei', '二世古・羊蹄山', '二世古・羊蹄山'),
  sapporo: T4('札幌・小樽', 'Sapporo / Otaru', '札幌・小樽', '札幌・小樽'),
  asahikawa: T4('旭川・大雪山', 'Asahikawa / Daisetsuzan', '旭川・大雪山', '旭川・大雪山'),
  furano: T4('富良野・十勝岳', 'Furano / Tokachi', '富良野・十勝岳', '富良野・十胜岳'),
};

export const SLOT_COPY = {
  sectionTitle: T4('これから8日間のガイド空き枠', 'Guide openings, next 8 days', '未來 8 天的嚮導空檔', '未来 8 天的向导空档'),
  all: T4('すべて', 'All', '全部', '全部'),
  loading: T4('読み込み中…', 'Loading…', '載入中…', '加载中…'),
  loadFailed: T4('ガイドの空き枠を読み込めませんでした', 'Could not load guide openings', '無法載入嚮導空檔', '无法加载向导空档'),
  retry: WORDS.retry,
  openings: T4('空き枠 {} 件', '{} openings', '{} 個空檔', '{} 个空档'),

  sample: T4('見本', 'Sample', '範例', '示例'),
  samplesNote: T4(
    '公開中の空き枠がまだないため、見本を表示しています',
    'No real openings are listed yet, so these are samples',
    '目前還沒有實際空檔，以下為範例',
    '目前还没有实际空档，以下为示例',
  ),

  guaranteed: T4('催行決定', 'Confirmed to run', '確定成行', '确定成行'),
  moreToRun: T4('あと {} 人で催行', 'Runs with {} more people', '再 {} 人即成行', '再 {} 人即成行'),
  seatsLeft: T4('残り {} 席', '{} seats left', '剩 {} 個名額', '剩 {} 个名额'),
  routeTbd: T4(
    'ルートは当日、雪と公式の雪崩情報を見て決めます',
    'Route decided on the day from snow and the official avalanche information',
    '路線於當天依雪況與官方雪崩資訊決定',
    '路线于当天依雪况与官方雪崩信息决定',
  ),
  candidates: T4('候補：{}', 'Candidates: {}', '候選：{}', '候选：{}'),
  perPerson: T4('{} / 人', '{} / person', '{} / 人', '{} / 人'),
  perGroup: T4('{} / グループ', '{} / group', '{} / 團', '{} / 团'),

  wishTitle: T4('この日に行きたいですか？', 'Want to go on this day?', '想在這天出發嗎？', '想在这天出发吗？'),
  wishNote: T4(
    '空き枠が出たらメールでお知らせします',
    "We'll email you if an opening appears",
    '有空檔時會以電子郵件通知你',
    '有空档时会以电子邮件通知你',
  ),
  notify: T4('知らせを受け取る', 'Notify me', '通知我', '通知我'),
};

/** What the app shows as long as no guide offers anything. */
export const SAMPLE_COPY = {
  title: T4('バックカントリー・ガイド', 'Backcountry guiding', '野雪嚮導', '野雪向导'),
  guide: T4('見本のガイド {}', 'Sample guide {}', '範例嚮導 {}', '示例向导 {}'),
  fitness: T4('シールで約3時間の登り', 'About 3 hours of skinning uphill', '以止滑帶上坡約 3 小時', '以止滑带上坡约 3 小时'),
  prereq: T4(
    '圧雪していない斜面で連続ターンができる方',
    'Able to link turns on ungroomed snow',
    '能在未壓過的雪面連續轉彎',
    '能在未压过的雪面连续转弯',
  ),
  notSuitable: T4('登る予定のない方', 'Guests who do not plan to hike uphill', '不打算步行上坡的人', '不打算步行上坡的人'),
  requiredGear: T4(
    'スノーシューまたはスプリットボード、ビーコン、ショベル、プローブ',
    'Snowshoes or a splitboard, beacon, shovel and probe',
    '雪鞋或分離式單板、雪崩信標、雪鏟與探桿',
    '雪鞋或分离式单板、雪崩信标、雪铲与探杆',
  ),
  rental: T4(
    'スノーシュー ¥3,500、ビーコンセット ¥3,500',
    'Snowshoes ¥3,500, beacon set ¥3,500',
    '雪鞋 ¥3,500、雪崩信標組 ¥3,500',
    '雪鞋 ¥3,500、雪崩信标组 ¥3,500',
  ),
  insuranceNote: T4(
    '山岳保険などはご自身でご加入ください。',
    'Arrange your own insurance (e.g. mountaineering/backcountry insurance).',
    '請自行投保（例如登山或野雪保險）。',
    '请自行投保（例如登山或野雪保险）。',
  ),
};
