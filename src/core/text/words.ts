import { T4 } from './text';

/** What buttons say in many places. */
export const WORDS = {
  back: T4('戻る', 'Back', '返回', '返回'),
  cancel: T4('キャンセル', 'Cancel', '取消', '取消'),
  close: T4('閉じる', 'Close', '關閉', '关闭'),
  del: T4('削除', 'Delete', '刪除', '删除'),
  notYet: T4(
    'この画面はまだありません。今後の版で加わります。',
    'This page is not there yet. It comes with a later version.',
    '這個頁面尚未推出，將在之後的版本加入。',
    '这个页面尚未推出，将在之后的版本加入。',
  ),
  retry: T4('再試行', 'Retry', '重試', '重试'),
};
