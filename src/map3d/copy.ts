import { T4 } from '@/core/text/text';

export const SOURCES = {
  title: T4('データの出典と更新日', 'Data sources & freshness', '資料來源與更新日期', '数据来源与更新日期'),
  terrain: T4('地形', 'Terrain', '地形', '地形'),
  baked: T4('作成', 'baked', '製作於', '制作于'),
  imagery: T4('画像', 'Imagery', '影像', '影像'),
  weather: T4('気象', 'Weather', '天氣', '天气'),
  wayBack: T4('帰路', 'Way back', '回程', '回程'),
};

export const FLAGGED_SECTION = T4('入力した警戒セルに該当', 'in a flagged rose cell', '落在警戒格', '落在警戒格');

export const ZOOM = {
  in: T4('拡大', 'Zoom in', '放大', '放大'),
  out: T4('縮小', 'Zoom out', '縮小', '缩小'),
};
