import { T4 } from '@/core/text/text';

export const MEMO_COPY = {
  viewOnMap: T4('地図で見る', 'View on map', '在地圖上查看', '在地图上查看'),
  visibleFor: T4(
    '表示期間：野生動物3日、通行止め30日、その他7日。編集で観察日時は変わりません。',
    'Visible for 3 days for wildlife, 30 for closures, 7 for others. Editing does not refresh the observation time.',
    '顯示期限：野生動物 3 天、封閉 30 天、其他 7 天。編輯不會更新觀察時間。',
    '显示期限：野生动物 3 天、封闭 30 天、其他 7 天。编辑不会更新观察时间。',
  ),
};

/** The memos' panel on the map. */
export const MAP_MEMO_COPY = {
  tapToChoose: T4('地図をタップして場所を選択', 'Tap the map to choose a place', '點選地圖選擇位置', '点按地图选择位置'),
  waysToChoose: T4(
    'タップ・長押し、または現在地から選べます',
    'Tap, hold, or use your current location',
    '可點選、長按，或使用目前位置',
    '可点按、长按，或使用当前位置',
  ),
  needsGps: T4(
    '現在の GPS を取得後に使用できます',
    'Current location needs a fresh GPS fix',
    '取得最新 GPS 定位後即可使用目前位置',
    '获取最新 GPS 定位后即可使用当前位置',
  ),
  loading: T4('読み込み中…', 'Loading…', '載入中…', '加载中…'),
  failed: T4('メモを取得できません', 'Could not load memos', '無法載入筆記', '无法加载笔记'),
  saved: T4(
    'オフラインの保存内容・未確認',
    'Offline saved observations · unverified',
    '離線儲存的觀察 · 未經查證',
    '离线保存的观察 · 未经核实',
  ),
  unverified: T4('利用者の観察・未確認', 'User observations · unverified', '使用者的觀察 · 未經查證', '用户的观察 · 未经核实'),
  unavailable: T4(
    'このメモは公開されていないか、表示期間が終了しています',
    'This memo is no longer public or has expired',
    '這則筆記不再公開，或已過顯示期限',
    '这条笔记不再公开，或已过显示期限',
  ),
  findMe: T4('現在地を取得', 'Find my location', '取得目前位置', '获取当前位置'),
  all: T4('一覧', 'All memos', '全部筆記', '全部笔记'),
  read: T4('内容を読む', 'Read memo', '閱讀筆記', '阅读笔记'),
  pick: T4('地図で選ぶ', 'Pick on map', '在地圖上選擇', '在地图上选择'),
};
