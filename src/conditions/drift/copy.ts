import { T4 } from '@/core/text/text';

/** The sectors of the compass from north clockwise. */
export const DRIFT_ASPECT_WORDS = [
  T4('北', 'N', '北', '北'),
  T4('北東', 'NE', '東北', '东北'),
  T4('東', 'E', '東', '东'),
  T4('南東', 'SE', '東南', '东南'),
  T4('南', 'S', '南', '南'),
  T4('南西', 'SW', '西南', '西南'),
  T4('西', 'W', '西', '西'),
  T4('北西', 'NW', '西北', '西北'),
];

/** Where the powder layer takes its picture from. */
export const DRIFT_SEG_WIND = T4('風', 'Wind', '風', '风');
export const DRIFT_SEG_SUN = T4('日射', 'Sun', '日照', '日照');

export const DRIFT_LEG_LOADED = T4('吹きだまり（深め）', 'Likely wind-loaded · deeper', '可能風積・較深', '可能风积・较深');
export const DRIFT_LEG_SCOURED = T4('吹き払い（薄く硬め）', 'Likely scoured · thinner, firm', '可能吹蝕・較薄、硬', '可能吹蚀・较薄、硬');
/** Stands below the legend. */
export const DRIFT_FACT = T4(
  '急な風下斜面に吹きたまった雪は、ウインドスラブになることがあります。雪崩の情報は公式の雪崩情報で確認してください。',
  'Wind-deposited snow on steep lee slopes can form wind slabs. Avalanche information: the official bulletin.',
  '陡峭背風坡上的風積雪可能形成風板。雪崩資訊請以官方雪崩公報為準。',
  '陡峭背风坡上的风积雪可能形成风板。雪崩信息请以官方雪崩公报为准。',
);

export const DRIFT_WX_LOADING = T4('風のデータを取得中…', 'Loading wind data…', '讀取風資料中…', '读取风资料中…');
export const DRIFT_WX_NONE = T4('風のデータを取得できません', 'Wind data unavailable', '無法取得風資料', '无法取得风资料');
export const DRIFT_COMPUTING = T4('地形を計算中', 'Computing terrain', '地形計算中', '地形计算中');
export const DRIFT_LOADED_LABEL = T4(
  '風下側の斜面（風向から推定）',
  'Lee aspects (from wind direction)',
  '背風坡向（依風向推算）',
  '背风坡向（依风向推算）',
);
export const DRIFT_RIDGE_MAX = T4('稜線風 最大', 'Ridge wind max', '稜線風 最大', '棱线风 最大');
export const DRIFT_LITTLE_MOVED = T4(
  '風で動いた雪はわずか（推定）',
  'Little of it moved by wind (estimated)',
  '被風吹移的雪很少（推算）',
  '被风吹移的雪很少（推算）',
);

/** What the reading is made of. In each text {} takes the next figure or part. */
export const READING = {
  lastHours: T4('過去{}時間', 'Last {} h', '過去 {} 小時', '过去 {} 小时'),
  between: T4('{}〜{}', '{}–{}', '{}〜{}', '{}〜{}'),
  forecast: T4('（予報含む）', ' (incl. forecast)', '（含預報）', '（含预报）'),
  noSnow: T4('{} 降雪なし', '{}: no snowfall', '{}沒有降雪', '{}没有降雪'),
  newSnow: T4('{} 新雪 約{} cm', '{}: ~{} cm new snow', '{}新雪約 {} cm', '{}新雪约 {} cm'),
  stop: T4('。', '.', '。', '。'),
  /** The new snow, where the wind came from, how strong it was. */
  wind: T4('{}。この間の風：主に{}{}。', '{}. Wind in this period: mostly {}{}.', '{}。期間風向：多為{}{}。', '{}。期间风向：多为{}{}。'),
  from: T4('{}風', 'from {}', '{}風', '{}风'),
  variable: T4('風', 'variable', '風', '风'),
  range: T4(' {}', ', {}', '（{}）', '（{}）'),
  loaded: T4('吹きだまりやすい：{}向き斜面。', 'Likely loaded: {} slopes. ', '可能風積：{}向坡；', '可能风积：{}向坡；'),
  scoured: T4('削られやすい：稜線{}。', 'Likely scoured: ridges{}.', '可能吹蝕：稜線{}。', '可能吹蚀：棱线{}。'),
  windward: T4('と{}向き斜面', ' and {} slopes', '與{}向坡', '与{}向坡'),
  aspects: T4('{}〜{}', '{}–{}', '{}〜{}', '{}〜{}'),
  labelled: T4('{}：{}', '{}: {}', '{}：{}', '{}：{}'),
  windSpeed: T4('{} km/h（{} m/s）', '{} km/h ({} m/s)', '{} km/h（{} m/s）', '{} km/h（{} m/s）'),
  at: T4('・{}', ' · {}', '・{}', '・{}'),
};
