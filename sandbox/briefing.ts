import { accountOf } from './backend/accounts';
import { bodyOf, type Call, json, type Reply, recordOf } from './reply';
import { situation } from './situation';

/** What the summary speaks of; a figure that the plan's lines lack is undefined. */
type Plan = { area?: string; day?: string; route?: string; hours?: string; snowCm?: string; windKmh?: string; danger?: string };

const SUMMARY: Record<string, (plan: Plan) => (string | undefined | false)[]> = {
  English: ({ area, day, route, hours, snowCm, windKmh, danger }) => [
    `This plan is for ${area} on ${day}${route ? `, along ${route}` : ''}.`,
    hours && `The round trip comes to about ${hours} hours by calculation, which knows neither today's snow nor the trail-breaking.`,
    snowCm &&
      `The forecast has ${snowCm} cm of new snow${windKmh ? ` and wind of ${windKmh} km/h` : ''}; the two are worth weighing together.`,
    danger ? `The danger level that you entered is ${danger}.` : 'No danger level has been entered.',
    'This is a planning aid only: check the available sources and JMA information, and make the final call in the field.',
  ],
  Japanese: ({ area, day, route, hours, snowCm, windKmh, danger }) => [
    `${day}の${area}の計画です。${route ? `ルートは${route}です。` : ''}`,
    hours && `往復の計算上の時間は約${hours}時間です。今日の雪やラッセルは含まれていません。`,
    snowCm && `予報では新雪が${snowCm} cm${windKmh ? `、風が${windKmh} km/h` : ''}です。あわせて考える材料になります。`,
    danger ? `入力した危険度は${danger}です。` : '危険度はまだ入力されていません。',
    'これは計画の補助にすぎません。利用できる情報源と気象庁の情報を確かめ、最後の判断は現地で行ってください。',
  ],
  'Traditional Chinese': ({ area, day, route, hours, snowCm, windKmh, danger }) => [
    `這是 ${day} 前往 ${area} 的計畫${route ? `，路線為 ${route}` : ''}。`,
    hours && `往返的計算時間約 ${hours} 小時，不包含今天的雪況與開路。`,
    snowCm && `預報新雪 ${snowCm} 公分${windKmh ? `，風速每小時 ${windKmh} 公里` : ''}，可以一併考量。`,
    danger ? `你輸入的危險度是 ${danger}。` : '尚未輸入危險度。',
    '這只是規劃參考。請查看可用的資料來源與氣象廳資訊，並在現場做最後判斷。',
  ],
  'Simplified Chinese': ({ area, day, route, hours, snowCm, windKmh, danger }) => [
    `这是 ${day} 前往 ${area} 的计划${route ? `，路线为 ${route}` : ''}。`,
    hours && `往返的计算时间约 ${hours} 小时，不包含今天的雪况与开路。`,
    snowCm && `预报新雪 ${snowCm} 厘米${windKmh ? `，风速每小时 ${windKmh} 公里` : ''}，可以一并考虑。`,
    danger ? `你输入的危险度是 ${danger}。` : '尚未输入危险度。',
    '这只是规划参考。请查看可用的资料来源与气象厅信息，并在现场做最后判断。',
  ],
};

/** A language model that sums a plan up from the plan's own lines. */
export function briefing(call: Call): Reply {
  if (!accountOf(call)) return json({ error: 'sign in first' }, 401);
  if (situation.briefing === 'blank') return json({ text: ' \n' });
  const prompt = (bodyOf(call).messages as unknown[])
    .map(recordOf)
    .filter(({ role }) => role === 'user')
    .map(({ content }) => content)
    .join('\n');
  const asked = /^Write your reply in (.+)\.$/m.exec(prompt)?.[1] ?? 'English';
  const language = situation.briefing === 'good' ? asked : asked === 'Japanese' ? 'English' : 'Japanese';
  return json({
    text: SUMMARY[language]!(planIn(prompt))
      .filter(Boolean)
      .join(language === 'English' ? ' ' : ''),
  });
}

function planIn(prompt: string): Plan {
  const find = (pattern: RegExp) => pattern.exec(prompt)?.[1];
  return {
    area: find(/^Area: (.+)$/m),
    day: find(/^Day: (.+)$/m),
    route: find(/^Route [^:]*: (.+?)(?: · |$)/m),
    hours: find(/^Time estimate .*: ~([\d.]+)h/m),
    snowCm: find(/^Weather .*\bnew(?:24h)? (\d+)cm/m),
    windKmh: find(/^Weather .*\bwind(?:max)? (\d+)km/m),
    danger: find(/^Avalanche danger .*?: ([1-5])\b/m),
  };
}
