import { JST_OFFSET_H, stampAtOffset } from '@/core/calendar';
import { coordinatesText } from '@/core/geo';
import { type Lang, sayIn, T4 } from '@/core/text/text';
import type { News } from '../links';

const COPY = {
  gone: T4('このリンクはもう使えません', 'This link no longer works', '這個連結已失效', '这个链接已失效'),
  goneWhy: T4(
    '本人が無効にしたか、最後の送信から48時間がたちました。',
    'It was revoked, or 48 hours have passed since the last position.',
    '連結已被撤銷，或距離最後一次傳送已超過 48 小時。',
    '链接已被撤销，或距离最后一次发送已超过 48 小时。',
  ),
  waiting: T4('まだ出発していません', 'Not on the way yet', '尚未出發', '尚未出发'),
  waitingWhy: T4(
    '山行の記録が始まると、ここに位置が出ます。このページを開いたままで大丈夫です。',
    'The position appears here by itself once the tour begins.',
    '行程開始後，位置會自動顯示在這裡。',
    '行程开始后，位置会自动显示在这里。',
  ),
  moving: T4('山行中です', 'On the mountain', '行程進行中', '行程进行中'),
  movingWhy: T4(
    '位置は数分おきに届きます。',
    'A new position comes every few minutes.',
    '每隔幾分鐘會更新位置。',
    '每隔几分钟会更新位置。',
  ),
  silent: T4('{}、連絡がありません', 'No news for {}', '已 {}沒有消息', '已 {}没有消息'),
  silentWhy: T4(
    '山では電波が届かないことがよくあります。つながれば、次の位置が自動で出ます。',
    'That is common: mountains often have no signal. The next position appears here by itself.',
    '這很常見：山區經常沒有訊號。恢復連線後，位置會自動更新。',
    '这很常见：山区经常没有信号。恢复连接后，位置会自动更新。',
  ),
  emptyBattery: T4(
    '最後の連絡のとき電池が残りわずかでした。電源が切れているかもしれません。',
    'The battery was almost empty at the last contact, so the phone may have switched off.',
    '最後一次聯絡時電量所剩無幾，手機可能已經關機。',
    '最后一次联系时电量所剩无几，手机可能已经关机。',
  ),
  over: T4('山行は終わりました', 'The tour is over', '行程已結束', '行程已结束'),
  overWhy: T4(
    '記録が終了しました。下の地図は最後の位置です。',
    'The recording has ended. The map shows the last position.',
    '記錄已結束。地圖顯示的是最後的位置。',
    '记录已结束。地图显示的是最后的位置。',
  ),
  seen: T4('最後の位置', 'Last position', '最後位置', '最后位置'),
  battery: T4('電池', 'Battery', '電量', '电量'),
  height: T4('標高', 'Elevation', '海拔', '海拔'),
  minutes: T4('{}分', '{} min', '{} 分鐘', '{} 分钟'),
  hours: T4('{}時間', '{} h', '{} 小時', '{} 小时'),
  ago: T4('{}前', '{} ago', '{}前', '{}前'),
  now: T4('たった今', 'just now', '剛剛', '刚刚'),
  advice: T4(
    '予定を過ぎても連絡がつかないときは、警察（日本国内からは110番）に電話して、この位置を伝えてください：{}',
    'Overdue and not answering? Call the Japanese police (110 inside Japan) and read out this position: {}',
    '若超過預定時間仍無法聯絡，請打電話給日本警察（在日本境內撥 110），並告知這個位置：{}',
    '若超过预定时间仍无法联系，请打电话给日本警察（在日本境内拨 110），并告知这个位置：{}',
  ),
};

/** A phone that reports every two minutes is not missed sooner. */
const SILENT_MIN = 15;
const NEARLY_EMPTY_PCT = 10;

export type Words = {
  headline: string;
  explanation: string;
  facts: Record<'seen' | 'battery' | 'height', [label: string, value: string]>;
  advice: string;
};

export const browserLang = (): Lang => {
  const language = navigator.language;
  if (language.startsWith('ja')) return 'ja';
  if (!language.startsWith('zh')) return 'en';
  return /hans|cn|sg/i.test(language) ? 'zh-Hans' : 'zh-Hant';
};

/** Says it to somebody who waits at home; null stands for a link that has ended. */
export function wordsFor(news: News | null, lang: Lang): Words {
  const say = sayIn(lang);
  const last = news?.points.at(-1);
  const seenMs = last ? Date.parse(last.ts) : Number.NaN;
  const minutes = Math.max(0, Math.floor(((news?.nowMs ?? 0) - seenMs) / 60_000));
  const age = minutes < 60 ? say(COPY.minutes, minutes) : say(COPY.hours, Math.floor(minutes / 60));
  const battery = news?.battery ?? null;

  const [headline, explanation] = !news
    ? [say(COPY.gone), say(COPY.goneWhy)]
    : !last
      ? [say(COPY.waiting), say(COPY.waitingWhy)]
      : !news.active
        ? [say(COPY.over), say(COPY.overWhy)]
        : minutes < SILENT_MIN
          ? [say(COPY.moving), say(COPY.movingWhy)]
          : [say(COPY.silent, age), say(battery !== null && battery <= NEARLY_EMPTY_PCT ? COPY.emptyBattery : COPY.silentWhy)];

  return {
    headline,
    explanation,
    facts: {
      seen: [say(COPY.seen), `${stampAtOffset(seenMs, JST_OFFSET_H).slice(11)} · ${minutes < 1 ? say(COPY.now) : say(COPY.ago, age)}`],
      battery: [say(COPY.battery), battery === null ? '' : `${battery}%`],
      height: [say(COPY.height), last?.ele == null ? '' : `${Math.round(last.ele)} m`],
    },
    advice: last ? say(COPY.advice, coordinatesText(last)) : '',
  };
}
