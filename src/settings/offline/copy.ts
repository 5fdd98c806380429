import { T4 } from '@/core/text/text';

export const OFFLINE_COPY = {
  partial: T4('一部のみ', 'Partial', '不完整', '不完整'),
  updateAvailable: T4('更新あり', 'Update available', '有更新', '有更新'),
  unconfirmed: T4('版を未確認', 'Version unconfirmed', '版本未確認', '版本未确认'),
  ready: T4('圏外でも使えます', 'Ready offline', '可離線使用', '可离线使用'),
  readyWithoutMap: T4('背景地図以外は圏外でも使えます', 'Ready offline except the basemap', '除底圖外可離線使用', '除底图外可离线使用'),
  missing: T4(
    '足りないデータがあります。電波のある所で「更新」を押してください。',
    'Something is missing — tap Update where you have signal.',
    '有資料缺漏，請在有訊號的地方按「更新」。',
    '有数据缺失，请在有信号的地方点“更新”。',
  ),
  update: T4('更新', 'Update', '更新', '更新'),
  deleteMap: T4('背景地図を削除', 'Delete basemap', '刪除底圖', '删除底图'),

  mapTiles: T4('背景地図', 'Basemap tiles', '底圖圖磚', '底图瓦片'),
  mapStored: T4(
    '機内モードでも地図が表示されます',
    'the map itself draws in airplane mode',
    '飛航模式下也能顯示地圖',
    '飞行模式下也能显示地图',
  ),
  mapUnchecked: T4(
    '背景地図の事前ダウンロードには通信が必要です — いまは確認できません',
    'pre-downloading the basemap needs a connection — we cannot check right now',
    '預先下載底圖需要連線 — 目前無法確認',
    '预先下载底图需要联网 — 目前无法确认',
  ),
  mapUnpublished: T4('背景地図はまだダウンロードできません', "The basemap can't be downloaded yet", '底圖尚未開放下載', '底图尚未开放下载'),
  mapAbsent: T4(
    '未ダウンロード — 圏外ではデータの下に背景地図が出ません',
    'not downloaded — no basemap under the data when out of signal',
    '尚未下載 — 沒有訊號時，資料下方不會有底圖',
    '尚未下载 — 没有信号时，数据下方不会有底图',
  ),
  standard: T4('標準', 'Standard', '標準', '标准'),
  high: T4('高精細', 'High detail', '高解析', '高精细'),
  about: T4('約{}MB', 'about {}MB', '約 {}MB', '约 {}MB'),

  fullTitle: T4('スマートフォンの空き容量が足りません', "The phone's storage is full", '手機儲存空間不足', '手机存储空间不足'),
  fullMessage: T4(
    '空きを作ってから、もう一度ダウンロードしてください。',
    'Free some space, then download again.',
    '請先騰出空間，再重新下載。',
    '请先腾出空间，再重新下载。',
  ),
  failedTitle: T4(
    'オフラインデータの更新を完了できませんでした',
    'Offline update could not finish',
    '離線資料包更新未能完成',
    '离线数据包更新未能完成',
  ),
  failedMessage: T4(
    'ダウンロードが途中で止まりました。電波のある所で「更新」を押すか、削除してください。それまで、この山は圏外では使えません。',
    'The download stopped partway. Tap Update with signal, or delete it. Until then this peak is not available offline.',
    '下載中途停止。請在有訊號時按「更新」，或將它刪除。在那之前，這座山無法離線使用。',
    '下载中途停止。请在有信号时点“更新”，或将它删除。在那之前，这座山无法离线使用。',
  ),
  deleteQuestion: T4(
    'この山のオフラインデータを削除しますか？',
    'Delete the offline data of this peak?',
    '要刪除這座山的離線資料嗎？',
    '要删除这座山的离线数据吗？',
  ),
  deleteMapQuestion: T4(
    'この山の背景地図を削除しますか？',
    'Delete the basemap of this peak?',
    '要刪除這座山的底圖嗎？',
    '要删除这座山的底图吗？',
  ),
};
