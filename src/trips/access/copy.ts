import { T4 } from '@/core/text/text';

export const ACCESS = {
  /** Followed by the peak's name. */
  title: T4('行き方：', 'Getting to ', '怎麼去 ', '怎么去 '),
  noEntries: T4('登山口データを未収録', 'No trailhead data on file yet', '尚未收錄登山口資料', '尚未收录登山口资料'),
  noHours: T4('時段未収録 → 公式ページ', 'Hours not on file → official page', '時段未收錄 → 官方頁', '时段未收录 → 官方页'),
  liftToday: T4('今日の運行 → 公式', 'Today’s operation → official', '今日運行 → 官方', '今日运行 → 官方'),
  checkSnowClearing: T4(
    '今日の除雪は出発前に確認',
    'Check today’s snow clearing before you drive',
    '今天有沒有除雪 → 開車前確認',
    '今天有没有除雪 → 开车前确认',
  ),
  noParking: T4('駐車場データを未収録', 'No parking data on file yet', '尚未收錄停車場資料', '尚未收录停车场资料'),
  official: T4('（公式）', '(official)', '（官方）', '（官方）'),
  reported: T4('（未確認の情報）', '(reported)', '（據報）', '（据报）'),
  noRoads: T4('バス・道路情報を未収録', 'No bus or road info on file yet', '尚未收錄公車與道路資料', '尚未收录公交与道路资料'),
  crowding: T4(
    '混雑：不明（公開データなし）',
    'Crowding: unknown (no public data)',
    '混雑：不明（無公開資料）',
    '拥挤：不明（无公开数据）',
  ),
};
