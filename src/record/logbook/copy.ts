import { T4 } from '@/core/text/text';
import { WORDS } from '@/core/text/words';

export const LOGBOOK_COPY = {
  title: T4('自分の記録', 'My recordings', '我的記錄', '我的记录'),
  intro: T4(
    'この端末に保存した記録。自分で公開するまで他の人には見えません。',
    'Recordings saved on this phone. Private until you choose to publish.',
    '儲存在這支手機上的記錄。在你選擇公開之前，別人看不到。',
    '保存在这部手机上的记录。在你选择公开之前，别人看不到。',
  ),
  loading: T4('読み込み中…', 'Loading…', '載入中…', '加载中…'),
  failed: T4('端末の記録を読み込めませんでした。', 'Could not read local recordings.', '無法讀取手機上的記錄。', '无法读取手机上的记录。'),
  retry: WORDS.retry,
  emptyTitle: T4('記録はまだありません', 'No recordings yet', '還沒有記錄', '还没有记录'),
  emptyNote: T4(
    '「記録」でGPS記録を開始できます。',
    'Start a GPS recording in Record.',
    '在「記錄」中即可開始 GPS 記錄。',
    '在“记录”中即可开始 GPS 记录。',
  ),
  delete: T4('端末から削除', 'Delete from phone', '從手機刪除', '从手机删除'),
  deleteTitle: T4('端末の記録を削除', 'Delete local recording', '刪除手機上的記錄', '删除手机上的记录'),
  deleteMessage: T4(
    '公開済みの軌跡は「みんなの山行」で別に削除できます。',
    'Published tracks can be removed separately in Shared tours.',
    '已公開的軌跡可在「大家的行程」中另外刪除。',
    '已公开的轨迹可在“大家的行程”中另外删除。',
  ),
  cancel: WORDS.cancel,
  confirm: WORDS.del,
  deleteFailed: T4('削除できませんでした', 'Could not delete', '無法刪除', '无法删除'),
  exportFailed: T4('書き出せませんでした', 'Export failed', '無法匯出', '无法导出'),
};

export const SEASON_RECAP_COPY = {
  title: T4('シーズン回顧', 'Season Recap', '雪季回顧', '雪季回顾'),
  heroLabel: T4('総標高差', 'Total vertical', '總落差', '总落差'),
  goalNote: T4('リングは 30 km で一周', 'The ring completes at 30 km', '累積 30 km 即滿一圈', '累积 30 km 即满一圈'),
  daysOut: T4('滑走日数', 'Days out', '出行天數', '出行天数'),
  distance: T4('距離', 'Distance', '距離', '距离'),
  runs: T4('滑走本数', 'Runs', '滑降趟數', '滑降趟数'),
  trend: T4('1回ごとの標高差', 'Vertical per outing', '每次的落差', '每次的落差'),
  areas: T4('滑ったエリア', 'Areas explored', '到過的區域', '到过的区域'),
  biggest: T4('最大の一日', 'Biggest day', '單日最大落差', '单日最大落差'),
  emptyTitle: T4('今季の物語はこれから', 'Your season starts here', '你的雪季，由此開始', '你的雪季，由此开始'),
  emptyNote: T4(
    '最初の滑走を記録すると、シーズンがここに刻まれます。',
    'Your season begins with your first recorded run.',
    '記錄第一趟滑行後，你的雪季就會寫在這裡。',
    '记录第一趟滑行后，你的雪季就会写在这里。',
  ),
};
