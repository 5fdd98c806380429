import { T4 } from '@/core/text/text';

/** In these texts {} stands for a number. */
export const WX_SKY_PHRASE = {
  clear: T4('山頂すっきり', 'Summit clear', '山頂清晰', '山顶清晰'),
  partial: T4('雲あり', 'Cloudy', '有雲', '有云'),
  covered: T4('山頂は雲の中', 'Summit in cloud', '山頂在雲中', '山顶在云中'),
};

export const WX_SKY_WORD = {
  clear: T4('すっきり', 'Clear', '清晰', '清晰'),
  partial: T4('雲あり', 'Cloudy', '有雲', '有云'),
  covered: T4('雲の中', 'In cloud', '在雲中', '在云中'),
};

export const WX_CLOUD_BASE = T4('雲底 約 {} m', 'cloud base ~{} m', '雲底約 {} m', '云底约 {} m');
export const WX_RIDGE_WIND = T4('稜線風', 'Ridge wind', '稜線風', '棱线风');
export const WX_GROUND_WIND = T4('地上風', 'Surface wind', '地面風', '地面风');
export const WX_LEVEL_HEIGHT = T4('約 {} m', '~{} m', '約 {} m', '约 {} m');
export const WX_GUST = T4('突風推定 {} km/h', 'gusts est. {} km/h', '陣風估算 {} km/h', '阵风估算 {} km/h');
export const WX_NO_WIND = T4('風のデータなし', 'no wind data', '沒有風的資料', '没有风的数据');
export const WX_NO_CLOUD = T4('雲のデータ不足', 'cloud data unavailable', '雲況資料不足', '云况资料不足');
export const WX_REFERENCE = T4('参考', 'reference', '參考', '参考');
