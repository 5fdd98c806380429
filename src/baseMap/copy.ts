import { T4 } from '@/core/text/text';

export const NO_NEW_IMAGES = T4(
  '新しい地図画像を取得できません',
  "Can't load new map images",
  '無法取得新的地圖影像',
  '无法获取新的地图影像',
);
