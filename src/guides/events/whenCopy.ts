import { T4 } from '@/core/text/text';

export const WHEN_COPY = {
  /** Sunday first. */
  weekdays: [
    T4('日', 'Sun', '週日', '周日'),
    T4('月', 'Mon', '週一', '周一'),
    T4('火', 'Tue', '週二', '周二'),
    T4('水', 'Wed', '週三', '周三'),
    T4('木', 'Thu', '週四', '周四'),
    T4('金', 'Fri', '週五', '周五'),
    T4('土', 'Sat', '週六', '周六'),
  ],
  allDay: T4('終日', 'All day', '全天', '全天'),
  separator: T4('・', ', ', '、', '、'),
  /** The days, then the hours that they share. */
  candidates: T4('候補日：{}{}', 'Candidate dates: {}{}', '候選日期：{}{}', '候选日期：{}{}'),
  /** How many, the first and the last, then the hours. */
  manyCandidates: T4(
    '候補日（{}日）：{}〜{}{}',
    'Candidate dates ({}): {}–{}{}',
    '候選日期（{} 天）：{}～{}{}',
    '候选日期（{} 天）：{}～{}{}',
  ),
  underway: T4('開催中', 'Underway', '進行中', '进行中'),
  today: T4('今日', 'Today', '今天', '今天'),
  tomorrow: T4('明日', 'Tomorrow', '明天', '明天'),
  inDays: T4('あと{}日', 'in {} days', '{} 天後', '{} 天后'),
};
