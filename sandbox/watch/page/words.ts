import { stampInJapan, todayInJapan } from '@/core/calendar';
import { coordinatesText } from '@/core/geo';
import { type Lang, sayIn, T4 } from '@/core/text/text';
import type { News } from '../links';

const COPY = {
  stale: T4('最新情報を取得できません', 'This page is not up to date', '無法取得最新資訊', '无法获取最新信息'),
  staleWhy: T4(
    'この端末かサービスがオフラインです。自動で再接続しますが、それまでの表示は古い可能性があります。',
    'This device or the service is offline. The page keeps trying; until then, what it shows may be old.',
    '這台裝置或服務目前離線。頁面會自動重試，在此之前顯示的內容可能已過時。',
    '这台设备或服务目前离线。页面会自动重试，在此之前显示的内容可能已过时。',
  ),
  gone: T4('このリンクは今は見られません', 'This link shows nothing at the moment', '這個連結目前無法查看', '这个链接目前无法查看'),
  goneWhy: T4(
    '本人が無効にしたか、最後の送信から48時間がたちました。無効にされていなければ、次の山行でまた見られます。',
    'It was revoked, or 48 hours have passed since the last position. If it was not revoked, the next tour appears here again.',
    '連結已被撤銷，或距離最後一次傳送已超過 48 小時。若未撤銷，下次行程時可再次查看。',
    '链接已被撤销，或距离最后一次发送已超过 48 小时。若未撤销，下次行程时可再次查看。',
  ),
  waiting: T4('まだ位置が届いていません', 'No position yet', '尚未收到位置', '尚未收到位置'),
  waitingWhy: T4(
    '山行の記録が始まり、電波が届くと、ここに位置が出ます。このページを開いたままで大丈夫です。',
    'It appears here by itself once the tour has begun and the phone has signal.',
    '行程開始記錄、手機有訊號後，位置會自動顯示在這裡。',
    '行程开始记录、手机有信号后，位置会自动显示在这里。',
  ),
  moving: T4('山行中です', 'Tour in progress', '行程進行中', '行程进行中'),
  movingWhy: T4(
    '電波が届くところでは、位置は数分おきに届きます。',
    'A new position comes every few minutes while the phone has signal.',
    '手機有訊號時，每隔幾分鐘會更新位置。',
    '手机有信号时，每隔几分钟会更新位置。',
  ),
  silent: T4('{}、連絡がありません', 'No news for {}', '已 {}沒有消息', '已 {}没有消息'),
  // Said after twenty minutes as after a night: it may neither alarm nor calm.
  silentWhy: T4(
    '山では電波が届かなかったり、寒さで電池が切れたりすることがあります。つながれば、次の位置が自動で出ます。',
    'Mountains often have no signal, and cold drains batteries. The next position appears here by itself.',
    '山區經常沒有訊號，低溫也會讓手機沒電。恢復連線後，位置會自動更新。',
    '山区经常没有信号，低温也会让手机没电。恢复连接后，位置会自动更新。',
  ),
  // The phone says the same when a tour ends and when its user no longer wants to be followed.
  over: T4('位置の送信は終わりました', 'Location sharing has ended', '位置分享已結束', '位置共享已结束'),
  overWhy: T4(
    '山行の記録が終わったか、見守りリンクがオフにされました。地図は最後の位置です。',
    'The recording has ended, or the link was switched off. The map shows the last position.',
    '行程記錄已結束，或守護連結已關閉。地圖顯示的是最後的位置。',
    '行程记录已结束，或守护链接已关闭。地图显示的是最后的位置。',
  ),
  seen: T4('最後の位置', 'Last position, Japan time', '最後位置（日本時間）', '最后位置（日本时间）'),
  battery: T4('電池', 'Battery', '電量', '电量'),
  batteryThen: T4('その時の電池', 'Battery then', '當時電量', '当时电量'),
  height: T4('標高', 'Elevation', '海拔', '海拔'),
  minutes: T4('{}分', '{} min', '{} 分鐘', '{} 分钟'),
  hours: T4('{}時間', '{} h', '{} 小時', '{} 小时'),
  ago: T4('{}前', '{} ago', '{}前', '{}前'),
  now: T4('たった今', 'just now', '剛剛', '刚刚'),
  advice: T4(
    '予定を過ぎても連絡がつかないときは、警察に電話してください（日本国内は110番、海外からは{}）。',
    'Overdue and not answering? Call the Japanese police: 110 inside Japan, {} from abroad.',
    '若超過預定時間仍無法聯絡，請打電話給日本警察（日本境內撥 110，從海外撥 {}）。',
    '若超过预定时间仍无法联系，请打电话给日本警察（日本境内拨 110，从海外拨 {}）。',
  ),
  position: T4('伝える位置：{}', 'Tell them this position: {}', '請告知這個位置：{}', '请告知这个位置：{}'),
};

/** A phone that reports every two minutes is not missed sooner. */
const SILENT_MIN = 15;
/** The headquarters, for callers from abroad; on one line. */
const HOKKAIDO_POLICE = '+81 11 251 0110'.replaceAll(' ', '\u00a0');

export type Words = {
  headline: string;
  explanation: string;
  facts: Record<'seen' | 'battery' | 'height', [label: string, value: string]>;
  advice: string;
  /** Empty while none is known. */
  position: string;
};

export const browserLang = (): Lang => {
  const language = navigator.language;
  if (language.startsWith('ja')) return 'ja';
  if (!language.startsWith('zh')) return 'en';
  return /hans|cn|sg/i.test(language) ? 'zh-Hans' : 'zh-Hant';
};

/** Says it to somebody who waits at home; null stands for a link that shows nothing. */
export function wordsFor(news: News | null, isStale: boolean, lang: Lang): Words {
  const say = sayIn(lang);
  const last = news?.points.at(-1);
  const nowMs = news?.nowMs ?? 0;
  const seenMs = last?.takenMs ?? 0;
  const minutes = Math.max(0, Math.floor((nowMs - seenMs) / 60_000));
  const age = minutes < 120 ? say(COPY.minutes, minutes) : say(COPY.hours, Math.floor(minutes / 60));
  const battery = last?.battery ?? news?.battery ?? null;

  function situation(): [headline: string, explanation: string] {
    if (isStale) return [say(COPY.stale), say(COPY.staleWhy)];
    if (!news) return [say(COPY.gone), say(COPY.goneWhy)];
    if (!last) return [say(COPY.waiting), say(COPY.waitingWhy)];
    if (!news.active) return [say(COPY.over), say(COPY.overWhy)];
    if (minutes < SILENT_MIN) return [say(COPY.moving), say(COPY.movingWhy)];
    return [say(COPY.silent, age), say(COPY.silentWhy)];
  }
  const [headline, explanation] = situation();

  return {
    headline,
    explanation,
    facts: {
      seen: [say(COPY.seen), `${clockText(seenMs, nowMs, lang)} · ${minutes < 1 ? say(COPY.now) : say(COPY.ago, age)}`],
      battery: [say(minutes < SILENT_MIN ? COPY.battery : COPY.batteryThen), battery === null ? '' : `${battery}%`],
      height: [say(COPY.height), last?.ele == null ? '' : `${Math.round(last.ele)} m`],
    },
    advice: say(COPY.advice, HOKKAIDO_POLICE),
    position: last ? say(COPY.position, coordinatesText(last)) : '',
  };
}

/** With its date, unless that is today's. */
function clockText(ms: number, nowMs: number, lang: Lang): string {
  const date = stampInJapan(ms).startsWith(todayInJapan(nowMs)) ? {} : ({ month: 'short', day: 'numeric' } as const);
  return new Date(ms).toLocaleString(lang, { ...date, hour: '2-digit', minute: '2-digit', hourCycle: 'h23', timeZone: 'Asia/Tokyo' });
}
