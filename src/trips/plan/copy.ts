import { T4 } from '@/core/text/text';

export const DRAFT = {
  unread: T4('プランの下書きを復元できませんでした。', 'Could not restore your plan draft.', '無法恢復計畫草稿。', '无法恢复计划草稿。'),
  reset: T4('プランの下書きをリセット', 'Reset plan draft', '重設計畫草稿', '重设计划草稿'),
  resetMessage: T4(
    '下書きの日付を今日に戻し、出発時刻とルート選択を解除します。保存済みプランは残ります。',
    'Reset the draft to today and clear departure time and route selection. Saved plan snapshots remain.',
    '將草稿日期改為今天，並清除出發時間與路線選擇。已儲存的計畫快照會保留。',
    '将草稿日期改为今天，并清除出发时间与路线选择。已保存的计划快照会保留。',
  ),
  confirmReset: T4('リセット', 'Reset', '重設', '重设'),
};
