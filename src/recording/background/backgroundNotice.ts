import { type Lang, pickStr, T4 } from '@/core/text/text';

// What the lasting notices of the two background location tasks say.

export const BG_NOTICE_TITLE = '霜嶺 Kelvaron';
export const BG_NOTICE_COLOUR = '#5b9bd1';

export const BG_NOTE_RECORDING = T4('山行を記録中', 'Recording your tour', '正在記錄行程', '正在记录行程');
export const BG_NOTE_SHARING = T4(
  '同行グループに位置を共有中',
  'Sharing location with your party',
  '正在與同行群組分享位置',
  '正在与同行群组分享位置',
);
export const BG_NOTE_BOTH = T4('記録中 · 位置を共有中', 'Recording · sharing location', '記錄中 · 分享位置中', '记录中 · 分享位置中');
export const BG_NOTE_EXPLORE = T4(
  '探索マップを記録中 · 非共有',
  'Explored map on · not shared',
  '探索地圖記錄中 · 不分享',
  '探索地图记录中 · 不分享',
);

export function bgNotificationBody(recording: boolean, sharing: boolean, lang: Lang): string {
  if (!sharing) return pickStr(BG_NOTE_RECORDING, lang);
  return pickStr(recording ? BG_NOTE_BOTH : BG_NOTE_SHARING, lang);
}
