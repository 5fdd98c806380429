import { julianDayNumber } from '@/core/calendar';
import { type Lang, pickStr, T4 } from './text';

/** Sunday first. */
const WEEKDAYS = [
  T4('日', 'Sun', '週日', '周日'),
  T4('月', 'Mon', '週一', '周一'),
  T4('火', 'Tue', '週二', '周二'),
  T4('水', 'Wed', '週三', '周三'),
  T4('木', 'Thu', '週四', '周四'),
  T4('金', 'Fri', '週五', '周五'),
  T4('土', 'Sat', '週六', '周六'),
];

/** The weekday of a text that begins with a date; empty for any other text. */
export function weekday(date: string, lang: Lang): string {
  const name = WEEKDAYS[(julianDayNumber(date) + 1) % 7];
  return name ? pickStr(name, lang) : '';
}
