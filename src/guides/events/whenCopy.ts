import { T4 } from '@/core/text/text';

export const WHEN_COPY = {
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
