import { T4 } from '@/core/text/text';

/** {} stands for a number. */
export const POSITION = {
  ask: T4('現在地を表示', 'Show my position', '顯示我的位置', '显示我的位置'),
  denied: T4('位置情報がオフ · 設定', 'Location is off · Settings', '定位已關閉 · 設定', '定位已关闭 · 设置'),
  rough: T4('正確な位置情報がオフ · 設定', 'Precise location is off · Settings', '精確位置已關閉 · 設定', '确切位置已关闭 · 设置'),
  preciseNeeded: T4('「正確な位置情報」の許可が必要です', 'Precise location needed', '需要「精確位置」權限', '需要“确切位置”权限'),
  error: T4('現在地を取得できません · 再試行', "Can't get position · Retry", '無法取得位置 · 重試', '无法获取位置 · 重试'),
  current: T4('現在地', 'Current position', '目前位置', '当前位置'),
  lastKnown: T4('最後の位置 · {}分前', 'Last known · {} min', '最後位置 · {} 分鐘前', '最后位置 · {} 分钟前'),
  centre: T4('中央に表示', 'Center', '置中', '居中'),
  outside: T4('この地形の範囲外にいます', 'You are outside this terrain view', '你在這片地形的範圍外', '你在这片地形的范围外'),
  inaccurate: T4('GPSの精度が上がるのを待っています', 'Waiting for better GPS accuracy', '等待 GPS 精度提升', '等待 GPS 精度提升'),
  stale: T4(
    '新しい現在地なし · GPSを待っています',
    'No recent position · waiting for GPS',
    '沒有最近的位置 · 等待 GPS',
    '没有最近的位置 · 等待 GPS',
  ),
  finding: T4('現在地を測位中…', 'Finding position…', '定位中…', '定位中…'),
};
