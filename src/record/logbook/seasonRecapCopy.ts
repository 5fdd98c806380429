import { T4 } from '@/core/text/text';

export const SEASON_RECAP_COPY = {
  title: T4('シーズン回顧', 'Season Recap', '雪季回顧', '雪季回顾'),
  heroLabel: T4('今季の総標高差', 'Total vertical this season', '本季總落差', '本季总落差'),
  goalNote: T4('リングは 30 km で一周', 'The ring completes at 30 km', '累積 30 km 即滿一圈', '累积 30 km 即满一圈'),
  daysOut: T4('滑走日数', 'Days out', '出行天數', '出行天数'),
  distance: T4('距離', 'Distance', '距離', '距离'),
  runs: T4('滑走本数', 'Runs', '滑降趟數', '滑降趟数'),
  trend: T4('1回ごとの標高差', 'Vertical per outing', '每次的落差', '每次的落差'),
  areas: T4('滑ったエリア', 'Areas explored', '到過的區域', '到过的区域'),
  biggest: T4('最大の一日', 'Biggest day', '單日最大落差', '单日最大落差'),
  emptyTitle: T4('今季の物語はこれから', 'Your season starts here', '你的雪季，由此開始', '你的雪季，由此开始'),
  emptyNote: T4(
    '最初の滑走を記録すると、シーズンがここに刻まれます。',
    'Your season begins with your first recorded run.',
    '記錄第一趟滑行後，你的雪季就會寫在這裡。',
    '记录第一趟滑行后，你的雪季就会写在这里。',
  ),
};
