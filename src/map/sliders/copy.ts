import { T4 } from '@/core/text/text';

export const SLIDERS = {
  forecastTime: T4('予報の時刻', 'Forecast time', '預報時刻', '预报时刻'),
  byQuarters: T4('15分ずつ動かせます', 'Adjusts by 15 minutes', '每次調整 15 分鐘', '每次调整 15 分钟'),
  sunTime: T4('日射の時刻', 'Time of the sun', '日照時刻', '日照时刻'),
  driftTime: T4('風と雪の時刻', 'Time of wind and snow', '風與雪的時刻', '风与雪的时刻'),
};
