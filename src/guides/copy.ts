import { T4 } from '@/core/text/text';
import { WORDS } from '@/core/text/words';

/** How current a list of the board is. */
export const BOARD_COPY = {
  updated: T4('更新 {}', 'Updated {}', '更新於 {}', '更新于 {}'),
  saved: T4('オフライン・保存分 {}', 'Offline · saved {}', '離線・保存於 {}', '离线・保存于 {}'),
  offline: T4('オフライン', 'Offline', '離線', '离线'),
  loading: T4('読み込み中…', 'Loading…', '載入中…', '加载中…'),
  retry: WORDS.retry,
};

export const GUIDES_COPY = {
  title: T4('ガイド', 'Guides', '嚮導', '向导'),
  here: T4('この山のガイド', 'Guides for this mountain', '這座山的嚮導', '这座山的向导'),
  elsewhere: T4('北海道のガイド', 'Guides in Hokkaido', '北海道的嚮導', '北海道的向导'),
  noneHere: T4(
    'この山を拠点とするガイドはまだいません。下の一覧をご覧ください。',
    'No guides are based on this mountain yet — see the list below.',
    '目前還沒有以這座山為據點的嚮導，請看下方列表。',
    '目前还没有以这座山为据点的向导，请看下方列表。',
  ),
  unavailable: T4('ガイドを読み込めませんでした', 'Could not load guides', '無法載入嚮導', '无法加载向导'),
  offlineNote: T4(
    'オフラインです。接続するとガイド情報が表示されます。',
    'You are offline. Guide information appears once you have a connection.',
    '你目前離線。連線後會顯示嚮導資訊。',
    '你目前离线。连接后会显示向导信息。',
  ),
  emptyTitle: T4('ガイドはまだいません', 'No guides yet', '目前還沒有嚮導', '目前还没有向导'),
  emptyNote: T4(
    '公開されているガイドのプロフィールはまだありません。',
    'No guide profiles have been published yet.',
    '目前還沒有公開的嚮導檔案。',
    '目前还没有公开的向导档案。',
  ),
  profile: T4('プロフィール', 'Profile', '個人檔案', '个人资料'),
  ask: T4('相談する', 'Ask', '詢問', '咨询'),
};

export const ACTIVITIES_COPY = {
  title: T4('イベント', 'Events', '活動', '活动'),
  subtitle: T4('北海道のイベントと講習', 'Events & clinics in Hokkaido', '北海道的活動與講習', '北海道的活动与讲习'),
  events: T4('イベント・講習', 'Events & clinics', '活動・講習', '活动・讲习'),
  requests: T4('申し込み', 'My requests', '我的申請', '我的申请'),
  unavailable: T4('イベントを読み込めませんでした', 'Could not load activities', '無法載入活動', '无法加载活动'),
  offlineNote: T4('接続するとイベントが表示されます。', 'Reconnect to load events.', '重新連線後會載入活動。', '重新连接后会加载活动。'),
  noEvents: T4('現在受付中のイベントはありません。', 'No events are open right now.', '目前沒有開放的活動。', '目前没有开放的活动。'),
  left: T4('残り {}', '{} left', '剩 {} 位', '剩 {} 位'),
  request: T4('申し込む', 'Request', '申請', '申请'),
  details: T4('詳細', 'Details', '詳情', '详情'),
  addToCalendar: T4('カレンダーに追加', 'Add to calendar', '加入行事曆', '加入日历'),

  noRequests: T4(
    'この端末に保存された申し込みはありません',
    'No bookings saved on this phone',
    '這支手機上沒有已儲存的申請',
    '这部手机上没有已保存的申请',
  ),
  importLabel: T4(
    'ウェブで申し込みましたか？確認ページのリンクを貼り付けてください',
    'Signed up on the web? Paste the link to your status page',
    '在網頁上報名了嗎？請貼上狀態頁面的連結',
    '在网页上报名了吗？请粘贴状态页面的链接',
  ),
  importAdd: T4('追加', 'Add', '加入', '添加'),
  importBad: T4('このリンクを読み取れませんでした', 'We could not read this link', '無法讀取這個連結', '无法读取这个链接'),
};
