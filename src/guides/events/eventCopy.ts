import { T4 } from '@/core/text/text';

export const EVENT_COPY = {
  kinds: {
    lecture: T4('講習会', 'Clinic', '講習', '讲习'),
    group: T4('合流・相乗り募集', 'Join a group', '拼班', '拼班'),
    meetup: T4('集まり', 'Meetup', '聚會', '聚会'),
    activity: T4('イベント', 'Event', '活動', '活动'),
    experience: T4('体験', 'Experience', '體驗', '体验'),
  },
  priceToCome: T4(
    '料金は未定です。決まりしだいガイドからお知らせします',
    'Price not set yet. The guide will let you know',
    '費用尚未決定，嚮導會通知你',
    '费用尚未决定，向导会通知你',
  ),
  free: T4('無料', 'Free', '免費', '免费'),
  paidToGuide: T4('{} 当日ガイドへ', '{} paid to the guide', '{} 當日付給嚮導', '{} 当日付给向导'),
};
