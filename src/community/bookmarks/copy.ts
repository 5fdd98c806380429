import { T4 } from '@/core/text/text';

export const BOOKMARK_COPY = {
  kind: {
    event: T4('イベント', 'Events', '活動', '活动'),
    course: T4('ルート', 'Routes', '路線', '路线'),
    activity: T4('みんなの山行', 'Shared tours', '大家的行程', '大家的行程'),
  },
  signInToSave: T4('ログインして保存', 'Sign in to save', '登入後儲存', '登录后保存'),
  syncs: T4(
    '同じアカウントの端末でブックマークを共有できます。',
    'Your bookmarks sync across devices on the same account.',
    '使用同一個帳號的裝置會同步你的書籤。',
    '使用同一账号的设备会同步你的书签。',
  ),
  notSaved: T4('保存できませんでした', 'Could not save', '無法儲存', '无法保存'),
  checkConnection: T4(
    '接続を確認して再試行してください。',
    'Check your connection and retry.',
    '請檢查連線後重試。',
    '请检查网络连接后重试。',
  ),
};
