import { T4 } from '@/core/text/text';

export const WEATHER = {
  title: T4('雲と風・7日間', 'Cloud & wind · 7 days', '雲與風・7 天', '云与风・7 天'),
  chooseDate: T4('日付を選ぶ', 'Choose date', '選擇日期', '选择日期'),
  savingPower: {
    lines: [T4('省電力', 'Power saving', '省電', '省电'), T4('3Dの雲なし', 'No 3D clouds', '無 3D 雲', '无 3D 云')],
    spoken: T4(
      '省電力のため、3Dの雲は表示していません',
      'Power saving: 3D clouds not drawn',
      '省電中：不顯示 3D 雲',
      '省电中：不显示 3D 云',
    ),
  },
  view2d: {
    lines: [T4('2D表示', '2D view', '2D 檢視', '2D 视图'), T4('3D表示なし', 'No 3D layers', '無 3D 圖層', '无 3D 图层')],
    spoken: T4(
      '2D表示では、3Dの雲と風は表示しません',
      '2D view: no 3D clouds or wind drawn',
      '2D 檢視：不顯示 3D 的雲與風',
      '2D 视图：不显示 3D 的云和风',
    ),
  },
  cloud: T4('雲', 'Cloud', '雲', '云'),
  wind: T4('風', 'Wind', '風', '风'),
  both: T4('両方', 'Both', '兩者', '两者'),
  cloudAndWind: T4('雲と風', 'Cloud + wind', '雲＋風', '云＋风'),
  details: T4('詳細', 'Details', '詳細', '详情'),
  legendAndSources: T4('凡例と予報の提供元', 'Legend and forecast sources', '圖例與預報來源', '图例与预报来源'),
  today: T4('今日', 'Today', '今天', '今天'),
  tomorrow: T4('明日', 'Tmrw', '明天', '明天'),
  reference: T4('参考', 'Reference', '參考', '参考'),
  coarseDay: T4(
    '4日目以降は粗いモデルによる目安です',
    'Day 4+ = coarser model, indicative only',
    '第 4 天起為較粗略的模式，僅供參考',
    '第 4 天起为较粗略的模型，仅供参考',
  ),
  retrieved: T4('取得 {}', 'Retrieved {}', '取得時間 {}', '获取时间 {}'),
  retrievalUnknown: T4('取得時刻は不明', 'Retrieval time unknown', '取得時間不明', '获取时间不明'),
  faded: T4(
    '薄い時間帯：粗い予報（参考）',
    'Faded hours: lower-detail forecast (reference only)',
    '較淡的時段：較粗略的預報（僅供參考）',
    '较淡的时段：较粗略的预报（仅供参考）',
  ),
  notGuaranteed: T4(
    'モデルによる予報で、視界を保証するものではありません',
    'Model forecast — not a guarantee of visibility',
    '這是模式預報，不保證能見度',
    '这是模型预报，不保证能见度',
  ),
};
/** Names of models and their source, the same in every language. */
export const WEATHER_SOURCE = 'JMA MSM / JMA seamless · Open-Meteo';

export const POWDER_PANEL = {
  title: T4('パウダーの可能性', 'Powder potential', '粉雪潛力', '粉雪潜力'),
  allDay: T4('終日', 'All-day', '全天', '全天'),
  season: T4('時期', 'Season', '時期', '时期'),
  months: [
    T4('12月', 'Dec', '12月', '12月'),
    T4('1月', 'Jan', '1月', '1月'),
    T4('2月', 'Feb', '2月', '2月'),
    T4('3月', 'Mar', '3月', '3月'),
    T4('4月', 'Apr', '4月', '4月'),
  ],
  shaded: T4('日陰・パウダーが残りやすい', 'Shaded · holds powder', '陰影處・粉雪較易留存', '阴影处・粉雪较易留存'),
  baked: T4('日なた・クラスト', 'Sun-baked · crust', '日曬處・結殼', '日晒处・结壳'),
  planningAid: T4(
    '計画の補助です。現地の判断を優先してください',
    'Planning aid only — field judgement first',
    '僅供規劃參考，請以現場判斷為準',
    '仅供规划参考，请以现场判断为准',
  ),
};
