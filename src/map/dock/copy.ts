import { T4 } from '@/core/text/text';
import { UI } from '@/core/text/ui';

/** In the dock. */
export const CLOUD_TL_BTN = T4('予報', 'Forecast', '預報', '预报');

export const PILL_WORD = {
  cloud: CLOUD_TL_BTN,
  wind: T4('風の予報', 'Wind forecast', '風的預報', '风的预报'),
  return: UI.terrainReturnBtn,
  powder: T4('パウダー', 'Powder', '粉雪', '粉雪'),
  more: T4('その他', 'More', '更多', '更多'),
  hazards: T4('火山の危険', 'Hazards', '火山危險', '火山危险'),
  winter: T4('冬', 'Winter', '冬季', '冬季'),
  plain: T4('無地', 'Plain', '素色', '素色'),
};

const SLOPE = T4('斜度', 'Slope', '坡度', '坡度');
const TERRAIN_CLASS = T4('地形クラス', 'Terrain class', '地形分級', '地形分级');
const TERRAIN_OFF = T4('オフ', 'Off', '關閉', '关闭');

/** The terrain pill says what the ground is coloured by. */
export const TERRAIN_WORD = { none: T4('色分け', 'Colour', '著色', '着色'), slope: SLOPE, ates: TERRAIN_CLASS };
export const TERRAIN_CHIP_WORD = { none: TERRAIN_OFF, slope: SLOPE, ates: TERRAIN_CLASS };
export const ATES_REASON_WORD = { loading: UI.loadingArea, none: T4('データなし', 'No data', '無資料', '无数据') };
export const ATES_LOADING = T4(
  '雪崩地形のデータを読み込み中…',
  'Loading avalanche-terrain data…',
  '正在載入雪崩地形資料…',
  '正在加载雪崩地形数据…',
);
const ATES_NONE = T4(
  'この山の雪崩地形データを取得できません（通信、または保存済みのオフラインデータが必要です）。地形が単純だという意味ではありません。',
  "Can't get this peak's avalanche-terrain data (needs a connection, or an offline download). It does NOT mean the terrain is simple.",
  '無法取得這座山的雪崩地形資料（需要連線，或已下載的離線資料包）。這不代表地形單純。',
  '无法获取这座山的雪崩地形数据（需要联网，或已下载的离线数据包）。这不代表地形简单。',
);
const ATES_UNCURATED = T4(
  '追加した山には雪崩地形のデータがありません。地形が単純だという意味ではありません。',
  'This uncurated peak has no avalanche-terrain data. It does NOT mean the terrain is simple.',
  '自行新增的山峰沒有雪崩地形資料。這不代表地形單純。',
  '自行添加的山峰没有雪崩地形数据。这不代表地形简单。',
);
export const ATES_NOTE_TEXT = { unreachable: ATES_NONE, uncurated: ATES_UNCURATED };

export const RETURN_NONE = T4(
  'この山には帰路の地形データがないため、色分けも一覧も表示しません。帰路がないという意味ではありません。',
  'Return-geometry data is not available for this mountain, so nothing is coloured or listed. It does NOT mean there is no way back.',
  '這座山沒有回程地形資料，因此不著色也不列出。這不代表沒有回程路線。',
  '这座山没有回程地形数据，因此不着色也不列出。这不代表没有回程路线。',
);

export const CLOUD_FETCHING = T4('雲の予報を取得中…', 'Fetching cloud forecast…', '正在取得雲況預報…', '正在获取云况预报…');
export const CLOUD_OFFLINE = T4(
  'オフライン：雲の予報はありません',
  'Offline: no cloud forecast',
  '離線：沒有雲況預報',
  '离线：没有云况预报',
);

export const CLOUD_REFUSED = T4('雲の予報を取得できません', "Can't get the cloud forecast", '無法取得雲況預報', '无法获取云况预报');

/** Why a greyed pill cannot act. */
export const NOTES = {
  wxLoading: {
    cloud: CLOUD_FETCHING,
    wind: T4('風の予報を取得中…', 'Fetching wind forecast…', '正在取得風的預報…', '正在获取风的预报…'),
  },
  wxNone: {
    cloud: CLOUD_OFFLINE,
    wind: T4('オフライン：風の予報はありません', 'Offline: no wind forecast', '離線：沒有風的預報', '离线：没有风的预报'),
  },
  wxRefused: {
    cloud: CLOUD_REFUSED,
    wind: T4('風の予報を取得できません', "Can't get the wind forecast", '無法取得風的預報', '无法获取风的预报'),
  },
  noReturnData: RETURN_NONE,
  noHazardNotes: T4(
    'この山には火山の危険についての記録がありません。危険がないという意味ではありません。',
    'No volcanic-hazard notes are on file for this mountain. It does NOT mean it is hazard-free.',
    '這座山沒有收錄火山危險資訊。這不代表沒有危險。',
    '这座山没有收录火山危险信息。这不代表没有危险。',
  ),
};
export const VIEW_2D_NOTE = T4(
  '2D表示では見られません（雪崩地形の色分けも同じです）。3Dに切り替えてください',
  "The 2D view can't show this (nor any avalanche-terrain colouring) — switch to 3D for it",
  '2D 檢視無法顯示（雪崩地形著色也一樣），請切換到 3D',
  '2D 视图无法显示（雪崩地形着色也一样），请切换到 3D',
);
export const TO_3D = T4('3Dに切り替える', 'Switch to 3D', '切換到 3D', '切换到 3D');

export const LEGEND = {
  notes: T4('凡例の説明', 'Legend notes', '圖例說明', '图例说明'),
  return: {
    title: T4('帰路の登り返し（推定）', 'Return climb (est.)', '回程爬升（推算）', '回程爬升（推算）'),
    loading: T4('帰路のデータを読み込み中…', 'Loading return data…', '正在載入回程資料…', '正在加载回程数据…'),
    invalid: T4(
      '帰路の解析データを確かめられなかったため、表示していません。帰路がないという意味ではありません。',
      "Return-analysis data failed validation, so it isn't shown. It does NOT mean there is no way back.",
      '回程分析資料未通過驗證，因此不顯示。這不代表沒有回程路線。',
      '回程分析数据未通过验证，因此不显示。这不代表没有回程路线。',
    ),
    noneToStart: T4(
      'ここでは自分の出発地点への帰路を計算できません。帰路がないという意味ではありません。計画で登山口を選ぶと色が出ます。',
      "Can't work out the way back to your start point here. It does NOT mean there is none. Choose Trailheads in your plan to see the colours.",
      '這裡無法計算回到你的出發點的路線。這不代表沒有回程路線。在計畫裡選擇登山口，就會顯示顏色。',
      '这里无法计算回到你的出发点的路线。这不代表没有回程路线。在计划里选择登山口，就会显示颜色。',
    ),
    blue: T4(
      'ほぼ下るだけ（登り返しや歩きはわずか、急斜面なし）',
      'Downhill nearly all the way (little climb or walking, nothing steep)',
      '幾乎一路下滑（爬升和步行很少，沒有陡坡）',
      '几乎一路下滑（爬升和步行很少，没有陡坡）',
    ),
    amber: T4('はっきりした登り返しや歩きあり', 'Real re-ascent or walking', '有明顯的回爬或步行', '有明显的回爬或步行'),
    red: T4(
      '帰路の目安を超える／帰路を推定できない',
      'Beyond return threshold / no modelled way back',
      '超出回程門檻／推算不出回程',
      '超出回程门槛／推算不出回程',
    ),
    limit: T4('帰路の登り返しの限界（推定）', 'Return-climb limit (est.)', '回程爬升界線（推算）', '回程爬升界线（推算）'),
    measuredTo: T4('{}まで', 'measured to {}', '計算到{}', '计算到{}'),
    estimate: T4(
      '地形からの推定で、体力は含みません。',
      'Terrain estimate; your fitness is not included.',
      '由地形推算，不含你的體力。',
      '由地形推算，不含你的体力。',
    ),
    toStart: T4(
      '色は自分の出発地点への帰路の推定です。沢の中では実際より楽に表示されます。保証ではありません。',
      'Colours estimate the way back to your start point. In gullies it shows easier than reality. Not a guarantee.',
      '顏色是回到你的出發點的推算。在溪溝裡會顯得比實際輕鬆。不保證正確。',
      '颜色是回到你的出发点的推算。在沟谷里会显得比实际轻松。不保证正确。',
    ),
    toTrailhead: T4(
      '色はいちばん楽に戻れる登山口への帰路の推定です。赤い線が登り返しの限界です。保証ではありません。',
      'Colours estimate the easiest way back to any trailhead. The red line is the return-climb limit. Not a guarantee.',
      '顏色是回到最容易抵達的登山口的推算。紅線是回程爬升的界線。不保證正確。',
      '颜色是回到最容易抵达的登山口的推算。红线是回程爬升的界线。不保证正确。',
    ),
  },
  ates: {
    title: T4('地形クラス（斜度からの推定）', 'Terrain class (slope estimate)', '地形分級（依坡度推算）', '地形分级（依坡度推算）'),
    notToday: T4(
      '自動で作った変わらない地形の区分です。今日の危険度ではありません',
      "Auto-generated static terrain rating — NOT today's danger",
      '自動產生的固定地形分級，不是今天的危險等級',
      '自动生成的固定地形分级，不是今天的危险等级',
    ),
    routeCard: T4(
      'ルートカードの地形クラスは斜度からの推定です',
      'Route-card terrain class is a slope estimate',
      '路線卡上的地形分級依坡度推算',
      '路线卡上的地形分级依坡度推算',
    ),
  },
  slope: {
    title: SLOPE,
    coarse: T4('斜度の目安', 'Approx. slope', '概略坡度', '大致坡度'),
    tooGentle: T4('急斜面は実際より緩く見えます', 'Steep ground looks gentler than it is', '陡坡會顯得比實際緩', '陡坡会显得比实际缓'),
    notSafety: T4(
      '地形の斜度だけを示します。雪崩に対する安全度ではありません',
      'Terrain steepness only — NOT an avalanche safety rating',
      '只表示地形陡度，不是雪崩安全評級',
      '只表示地形陡度，不是雪崩安全评级',
    ),
  },
};

export const SKY_STRIP = {
  now: T4('現在', 'Now', '現在', '现在'),
  label: T4('雲と風・7日間', 'Cloud & wind · 7 days', '雲與風・7 天', '云与风・7 天'),
};

export const COACH = {
  tryIt: T4('試してみましょう：{}', 'Try it: {}', '試試看：{}', '试试看：{}'),
  dismiss: T4('ヒントを閉じる', 'Dismiss hint', '關閉提示', '关闭提示'),
};
