import { type Lang, type LocalizedText, pickStr, T4 } from '@/core/text/text';
import type { PlanNote } from './tourPlan';

// What the figures of a plan rest on, and what they must not be taken for.

export const noteText = (note: PlanNote | null | undefined, lang: Lang): string | null =>
  note == null ? null : typeof note === 'string' ? note : pickStr(note, lang);

export const PT_SECTIONS_SLOPE = T4(
  '区間は地形の斜度だけで分けています（危険度は使っていません）。ローズで印を付けた範囲に入る急斜面には印が付きます。',
  'sections are split by terrain slope only (danger is not used); steep cells inside a flagged rose are marked',
  '路段只依地形坡度劃分（不使用危險度）；落在危險方位圖標記範圍內的陡坡會加上記號。',
  '路段只按地形坡度划分（不使用危险度）；落在危险方位图标记范围内的陡坡会加上记号。',
);
export const PT_SECTIONS_NO_SEGS = T4(
  'このルートには斜度で分けられる区間データがありません。',
  'route has no segments to band',
  '這條路線沒有可依坡度劃分的路段資料。',
  '这条路线没有可按坡度划分的路段数据。',
);
export const PT_SECTIONS_NO_BAKE = T4(
  'この山の地形データを取得できませんでした。分けられる区間がなく、そこに何があるかについても何も示していません。',
  "this peak's terrain data could not be reached — nothing to band, and nothing said about what is there",
  '無法取得這座山的地形資料，因此沒有路段可劃分，也不表示那裡有或沒有什麼。',
  '无法获取这座山的地形数据，因此没有路段可划分，也不表示那里有或没有什么。',
);
export const PT_SECTIONS_NO_ROUTE = T4('ルートが選ばれていません。', 'no route selected', '尚未選擇路線。', '尚未选择路线。');

export const PT_WINDOW_HOURS = T4(
  '帰着時刻はモデルのペースで計算した値で、予定表ではありません。その間の時間ごとの天気は予報です。',
  'the return time is arithmetic at a modelled pace, not a schedule — the hourly conditions inside it are a FORECAST',
  '返回時刻是以模型速度算出的數字，不是時間表；其間每小時的天氣是預報。',
  '返回时刻是以模型速度算出的数字，不是时间表；其间每小时的天气是预报。',
);
export const PT_WINDOW_NO_HOURS = T4(
  '帰着時刻はモデルのペースで計算した値で、予定表ではありません。この時間帯の時間ごとの予報は取得できませんでした。',
  'the return time is arithmetic at a modelled pace, not a schedule — no hourly forecast was reached for these hours',
  '返回時刻是以模型速度算出的數字，不是時間表；這段時間沒有取得每小時預報。',
  '返回时刻是以模型速度算出的数字，不是时间表；这段时间没有获取到每小时预报。',
);

export const PT_ALERT_UNKNOWN = T4(
  '継続中の警戒情報です。いつ確認したものか分かりません。',
  'standing alert — we cannot tell how old our confirmation is',
  '持續中的警戒資訊；無法得知我們是多久以前確認的。',
  '持续中的警戒信息；无法得知我们是多久以前确认的。',
);

export const PT_REACH_USER = T4(
  '自分で設定した出発地点までの値 · この端末で格子の全解像度で計算 · 沢地形の割り増しがないため、沢の中では事前計算の結果より楽に出ます · スノーボード基準の控えめなモデル · 帰れることを保証するものではありません',
  'measured to the start point you set · solved on this phone at full grid resolution · no gully penalty, so inside gullies this reads EASIER than the precomputed result · snowboard-conservative model · NOT a guarantee you can get home',
  '計算到你設定的出發點 · 在這支手機上以完整網格解析度計算 · 沒有溝谷加成，因此在溝谷內會比預先計算的結果看起來更輕鬆 · 以單板為準的保守模型 · 不保證你回得了家',
  '计算到你设置的出发点 · 在这部手机上以完整网格分辨率计算 · 没有沟谷加成，因此在沟谷内会比预先计算的结果看起来更轻松 · 以单板为准的保守模型 · 不保证你回得了家',
);
export const PT_REACH_BAKED = T4(
  'すべての登山口のうち最も楽な場合 · スノーボード基準の控えめなモデル · 帰れることを保証するものではありません',
  'best-case over all trailheads · snowboard-conservative model · NOT a guarantee you can get home',
  '所有登山口中最輕鬆的情況 · 以單板為準的保守模型 · 不保證你回得了家',
  '所有登山口中最轻松的情况 · 以单板为准的保守模型 · 不保证你回得了家',
);

export const PT_PARKING_UNAVAILABLE = T4(
  '駐車場の検索に応答がありませんでした。「確認できなかった」のであって、「駐車場がない」のではありません。',
  'the parking lookup did not answer — this is "we could not check", NOT "there are no lots"',
  '停車場查詢沒有回應：這是「無法確認」，不是「沒有停車場」。',
  '停车场查询没有回应：这是“无法确认”，不是“没有停车场”。',
);
export const PT_PARKING_OK = T4(
  '山からの直線距離です。OSM で分かるのは駐車場があることだけで、道路の開通や除雪は分かりません。',
  'straight-line distance from the peak — OSM says the lot exists, never that the road is open or the lot is plowed',
  '與山峰的直線距離。OSM 只說明停車場存在，不代表道路開放或停車場已除雪。',
  '与山峰的直线距离。OSM 只说明停车场存在，不代表道路开放或停车场已除雪。',
);

export const PT_LINK_BULLETIN = T4('公式の雪崩情報', 'Official bulletin', '官方雪崩公報', '官方雪崩公报');
export const PT_LINK_ROSE = T4('JAN 危険度ローズ', 'JAN danger rose', 'JAN 危險方位圖', 'JAN 危险方位图');

/** Rates in Munter units an hour, rest in per cent. `own`: the climbing rate is the user's measured one. */
export function ptTime(up: number, down: number, rest: number, own: boolean): LocalizedText {
  const figures = `~${up}↑ / ${down}↓ units·h⁻¹ +${rest}%`;
  const basis = own
    ? T4(
        '過去の山行で測った登りの速さの中央値です。そのときの雪・荷物・同行者は、今回と同じとは限りません',
        'your median climbing rate from past days, whose snow, pack and party this route does not have',
        '你過去行程的爬升速度中位數；當時的雪況、背包與同伴，未必和這次相同',
        '你过去行程的爬升速度中位数；当时的雪况、背包与同伴，未必和这次相同',
      )
    : T4(
        '教科書のペースで、あなたのペースではありません',
        'the textbook rate, not yours',
        '教科書的速度，不是你的',
        '教科书的速度，不是你的',
      );
  return T4(
    `${figures} 休憩 — ${basis.ja}。今日の雪やラッセルには合わせていません。`,
    `${figures} rest — ${basis.en}. Not calibrated to today's snow or trail-breaking.`,
    `${figures} 休息 — ${basis['zh-Hant']}。未依今天的雪況或開路情形調整。`,
    `${figures} 休息 — ${basis['zh-Hans']}。未按今天的雪况或开路情况调整。`,
  );
}

/** `computedHere`: this phone worked the sun times out. `own`: the tour's hours rest on the user's measured pace. */
export function ptDaylight(computedHere: boolean, own: boolean): LocalizedText {
  const here = computedHere
    ? T4(
        '（この端末で天文計算。予報は取得できませんでしたが、太陽には要りません）',
        ', computed here from astronomy — no forecast was reached, and the sun needs none',
        '（由這支手機以天文方式計算；沒有取得預報，而太陽不需要預報）',
        '（由这部手机以天文方式计算；没有获取到预报，而太阳不需要预报）',
      )
    : T4('', '', '', '');
  const pace = own
    ? T4('あなたの実測ペース', 'YOUR measured pace', '你的實測速度', '你的实测速度')
    : T4('教科書のペース', 'the textbook pace', '教科書的速度', '教科书的速度');
  return T4(
    `平らな地平線での日の出・日の入りです${here.ja}。谷は早く暗くなり、尾根は遅くまで明るさが残ります。余裕は${pace.ja}での計算値で、明るいうちに終わる約束ではありません。`,
    `flat-horizon sun times${here.en} — valleys darken earlier, ridges hold light longer; the margin is arithmetic at ${pace.en}, never a promise you finish in daylight`,
    `以平坦地平線計算的日出日落${here['zh-Hant']}。山谷較早天黑，稜線較晚；餘裕是以${pace['zh-Hant']}算出的數字，不保證你能在天黑前結束。`,
    `以平坦地平线计算的日出日落${here['zh-Hans']}。山谷较早天黑，棱线较晚；余量是以${pace['zh-Hans']}算出的数字，不保证你能在天黑前结束。`,
  );
}

export const ptPaceOwn = (median: number, slowest: number): LocalizedText =>
  T4(
    `測ったペースの中央値は ${median} units·h⁻¹、条件を満たす最も遅い日は ${slowest} units·h⁻¹ でした。中央値は保証ではなく、どの日も今日とは違います。`,
    `your measured median was ${median} units·h⁻¹; your slowest qualifying day was ${slowest} units·h⁻¹ — a median is not a guarantee, and none of those days is this one`,
    `你的實測中位數是 ${median} units·h⁻¹，符合條件的最慢一天是 ${slowest} units·h⁻¹。中位數不是保證，而且那些日子都不是這一天。`,
    `你的实测中位数是 ${median} units·h⁻¹，符合条件的最慢一天是 ${slowest} units·h⁻¹。中位数不是保证，而且那些日子都不是这一天。`,
  );

export const ptPaceNone = (qualified: number, needed: number): LocalizedText =>
  T4(
    `自分のペースはまだありません：条件を満たす山行は ${qualified} 件、必要なのは ${needed} 件です。`,
    `no personal rate yet: ${qualified} of your tours qualify, ${needed} needed`,
    `還沒有個人速度：符合條件的行程有 ${qualified} 次，需要 ${needed} 次。`,
    `还没有个人速度：符合条件的行程有 ${qualified} 次，需要 ${needed} 次。`,
  );

export const ptAlertStale = (asOf: string, ageDays: number): LocalizedText =>
  T4(
    `継続中の警戒情報です。最後の確認は ${asOf}、${ageDays} 日前です。気象庁は噴火警戒レベルを予告なく変えるため、今日のものとは限りません。`,
    `standing alert last confirmed ${asOf}, ${ageDays} day(s) ago — JMA changes eruption levels without notice, so this may not be today's`,
    `持續中的警戒資訊，最後確認於 ${asOf}，${ageDays} 天前。氣象廳會不經預告變更噴發警戒等級，因此這可能不是今天的等級。`,
    `持续中的警戒信息，最后确认于 ${asOf}，${ageDays} 天前。气象厅会不经预告变更喷发警戒等级，因此这可能不是今天的等级。`,
  );

export const ptAlertFresh = (asOf: string, ageDays: number): LocalizedText =>
  T4(
    `継続中の警戒情報です。最後の確認は ${asOf}、${ageDays} 日前です。`,
    `standing alert last confirmed ${asOf}, ${ageDays} day(s) ago`,
    `持續中的警戒資訊，最後確認於 ${asOf}，${ageDays} 天前。`,
    `持续中的警戒信息，最后确认于 ${asOf}，${ageDays} 天前。`,
  );
