import { T4 } from './text';

/** What buttons say in many places. */
export const WORDS = {
  back: T4('戻る', 'Back', '返回', '返回'),
  cancel: T4('キャンセル', 'Cancel', '取消', '取消'),
  close: T4('閉じる', 'Close', '關閉', '关闭'),
  del: T4('削除', 'Delete', '刪除', '删除'),
  openSettings: T4('設定を開く', 'Open settings', '開啟設定', '打开设置'),
  retry: T4('再試行', 'Retry', '重試', '重试'),
};
