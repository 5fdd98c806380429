import { T4 } from '@/core/text/text';

export const SETTINGS_COPY = {
  messages: T4('ガイドとのメッセージ', 'Messages with guides', '與嚮導的訊息', '与向导的消息'),
  messagesNote: T4(
    'ガイドに直接連絡できます。返信には時間がかかることがあります。翻訳は、使えるときに選べます。',
    'Contact a guide directly. Replies may take time. Translation is optional when available.',
    '直接聯絡嚮導。回覆可能需要一些時間。可用時，你可以選擇開啟翻譯。',
    '直接联系向导。回复可能需要一些时间。可用时，你可以选择开启翻译。',
  ),
  openMessages: T4('メッセージを開く', 'Open messages', '開啟訊息', '打开消息'),
  guides: T4('ガイド', 'Guides', '嚮導', '向导'),
  guidesNote: T4('ガイドに相談する', 'Ask a guide', '詢問嚮導', '咨询向导'),
  powder: T4('パウダーランキング', 'Powder ranking', '粉雪排行', '粉雪排行'),
  powderNote: T4(
    '今日、最も乾いた雪がありそうなスキー場。推定なので、営業状況は各スキー場の公式情報を確認してください。',
    'Which resort has the driest snow today — an estimate; official resort status is the authority.',
    '今天哪座雪場的雪最乾 — 這是估計，開放狀況以雪場官方資訊為準。',
    '今天哪座雪场的雪最干 — 这是估计，开放情况以雪场官方信息为准。',
  ),
  openExplored: T4('探索マップを開く', 'Open explored map', '開啟探索地圖', '打开探索地图'),

  qualityTitle: T4('描画品質', 'Quality', '畫質', '画质'),
  qualityNote: T4(
    '電池を優先し、重い効果は端末に合わせて調整します。',
    'Battery first — heavy effects scale to your device.',
    '省電優先，耗電的特效會依裝置調整。',
    '省电优先，耗电的特效会根据设备调整。',
  ),
  qualityAuto: T4('自動', 'Auto', '自動', '自动'),
  qualityAutoNote: T4(
    '端末に合わせて自動（高性能なら全効果、低性能なら省電力）',
    'Auto by device (high-end = full, low-end = power-saving)',
    '依裝置自動選擇（高階為完整特效，低階為省電）',
    '根据设备自动选择（高端为完整特效，低端为省电）',
  ),
  qualityUltra: T4('最高（すべての効果）', 'Ultra (all effects)', '最高（全部特效）', '最高（全部特效）'),
  qualityUltraNote: T4('すべての効果 · 電池を多く使います', 'All effects · more battery', '全部特效 · 較耗電', '全部特效 · 较耗电'),
  qualityThrifty: T4('省電力', 'Power saving', '省電', '省电'),
  qualityThriftyNote: T4(
    '重い効果をオフ · 電池が長持ちします',
    'Heavy effects off · less battery',
    '關閉耗電特效 · 較省電',
    '关闭耗电特效 · 较省电',
  ),
};

export const MY_COPY = {
  title: T4('マイページ', 'My', '我的', '我的'),
  yourProfile: T4('プロフィール', 'Your profile', '個人檔案', '个人资料'),
  checkAccount: T4('アカウントの接続を確認', 'Check account connection', '請檢查帳號連線', '请检查账号连接'),
  signIn: T4('ログイン・アカウント管理', 'Sign in & manage account', '登入與管理帳號', '登录与管理账号'),
  messages: T4('メッセージ', 'Messages', '訊息', '消息'),
  messagesNote: T4('ガイドと話す', 'Talk with a guide', '與嚮導對話', '与向导对话'),
  bookmarks: T4('ブックマーク', 'Bookmarks', '書籤', '书签'),
  bookmarksNote: T4(
    'イベント・ルート・公開された記録',
    'Events, routes & shared tracks',
    '活動、路線與公開的軌跡',
    '活动、路线与公开的轨迹',
  ),
  friends: T4('友だち・QR', 'Friends & QR', '好友與 QR 碼', '好友与二维码'),
  friendsNote: T4('コードを交換してつながる', 'Exchange codes to connect', '交換 QR 碼，加為好友', '交换二维码，加为好友'),
  party: T4('同行グループ・位置共有', 'Party & location sharing', '同行群組與位置分享', '同行群组与位置共享'),
  partyNote: T4('QR で参加 · 24時間のグループ', 'Join by QR · 24-hour groups', '掃 QR 碼加入 · 24 小時群組', '扫二维码加入 · 24 小时群组'),
  onTheMountain: T4('山で', 'On the mountain', '在山上', '在山上'),
  recordings: T4('自分の記録', 'My recordings', '我的記錄', '我的记录'),
  memos: T4('フィールドメモ', 'Field memos', '現地筆記', '现场笔记'),
  memosNote: T4('道の状態・写真・気づいたこと', 'Trail conditions, photos & observations', '路況、照片與觀察', '路况、照片与观察'),
  sharedTours: T4('みんなの山行', 'Shared tours', '大家的行程', '大家的行程'),
  settingsNote: T4('表示・オフライン・記録', 'Display, offline & recording', '顯示、離線與記錄', '显示、离线与记录'),
};

export const PROFILE_COPY = {
  title: T4('プロフィール', 'Profile', '個人檔案', '个人资料'),
  name: T4('表示名', 'Display name', '顯示名稱', '显示名称'),
  save: T4('保存', 'Save', '儲存', '保存'),
  saved: T4('保存しました', 'Saved', '已儲存', '已保存'),
  failed: T4(
    '保存できませんでした。通信を確認して、もう一度お試しください。',
    'Could not save. Check your connection and retry.',
    '無法儲存。請檢查連線後重試。',
    '无法保存。请检查网络后重试。',
  ),
};
