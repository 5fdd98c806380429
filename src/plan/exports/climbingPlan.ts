import { sourceByKind } from '@/core/areas/areas';
import { areaHazards } from '@/core/areas/hazards';
import { areaStations, coverageLabel } from '@/core/areas/jurisdiction';
import { osmPlaceLabel } from '@/core/areas/placeLabels';
import { JURISDICTION_ASOF } from '@/core/areas/policeStations';
import { fmtClock } from '@/core/calendar';
import { freshness, freshnessStamp, staleLine } from '@/core/freshness';
import { roundHalfUp } from '@/core/numbers';
import { jmaVolcanoUrl } from '@/core/sites';
import { pickStr } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { noteText } from '@/plan/planNotes';
import { type DaylightMargin, daylightMargin } from '@/plan/time/daylight';
import type { TimeEstimate } from '@/plan/time/pace';
import { hourOfDay, type TourWindow } from '@/plan/time/tourWindow';
import { leavesAtSunrise, type TourPlan } from '@/plan/tourPlan';
import { roundClimbM, roundPushKm } from '@/terrain/reach/reach';
import { TODOKE_LINKS, TODOKE_LINKS_ASOF } from './filingServices';
import { type Block, dangerRating, placeOfAddedPeak, textOfBlocks } from './textBlocks';

// The climbing plan (登山届) is Japanese in every language of the app: police and rescuers read it.

/** Marks what the user has to write because the app does not know it. */
const FILL = '【要記入】';
const MAX_CAR_PARKS = 3;

export const planToTodoke = (plan: TourPlan): string => draft(plan, plan.meta.generatedAt, true);

/**
 * Tells one content of the draft from another. What changes by itself is no part of it: the time of its making, ages, which
 * grow overnight, the minutes of sunrise with the hours that follow from them, and the car parks, which are missing without signal.
 */
export function todokeSubmissionRevision(plan: TourPlan): string {
  const window = leavesAtSunrise(plan) ? null : plan.window;
  const logistics = { ...plan.logistics, parking: { ...plan.logistics.parking, value: [] } };
  return draft({ ...plan, daylight: null, window, logistics }, '[local-submission-revision]', false);
}

function draft(plan: TourPlan, madeAt: string, withAges: boolean): string {
  const covered = sourceByKind(plan.decisionSupport, 'bulletin') !== null;
  return textOfBlocks([
    [
      '登山計画書(下書き) — Kelvaron',
      '※ これは Kelvaron が行程部分だけを自動で下書きしたものです。正式な様式ではありません。',
      '※ Kelvaron がこの計画を提出することはありません。提出はご本人が行ってください。',
      `※ ${FILL} の欄は、アプリが持っていない情報です。ご本人が記入してください。`,
    ],
    [
      '■ 登山者',
      `氏名:${FILL}`,
      `住所:${FILL}`,
      `生年月日 / 年齢:${FILL}`,
      `携帯電話:${FILL}`,
      `血液型:${FILL}`,
      `山岳保険:${FILL}`,
      `同行者(全員の氏名・年齢・連絡先):${FILL}`,
      `緊急連絡先(家族など):${FILL}`,
    ],
    areaBlock(plan, covered),
    routeBlock(plan),
    itineraryBlock(plan),
    daylightBlock(plan),
    wayBackBlock(plan),
    parkingBlock(plan),
    hazardsBlock(plan, withAges),
    dangerBlock(plan, covered, withAges),
    ['■ 装備・食料', `装備:${pickStr(UI.todokeEquipmentNotEntered, 'ja')}`, `食料:${pickStr(UI.todokeFoodNotEntered, 'ja')}`],
    filingBlock(plan),
    [
      `Kelvaron で作成(計画作成日時 ${madeAt})。`,
      covered
        ? 'これは計画の補助であり、推奨でも、状況が大丈夫だという判断でもありません。雪崩の状況については公式(JAN / 気象庁)の発表を確認してください。'
        : 'これは計画の補助であり、推奨でも、状況が大丈夫だという判断でもありません。雪崩の状況については利用できる情報源と気象庁の情報を確認してください。',
    ],
  ]);
}

function areaBlock({ meta, window }: TourPlan, covered: boolean): Block {
  const summitM = meta.summitM.value;
  const place = placeOfAddedPeak(meta.areaId.value);
  return [
    '■ 山域・日程',
    `山域 / 山名:${meta.areaName.value}(${meta.region.value})${summitM > 0 ? ` 標高 ${summitM}m` : ''}`,
    place && `位置:${place}(緯度, 経度)`,
    `入山日:${meta.date.value}`,
    window?.value.nextDay
      ? '行程区分:宿泊なし・翌日下山(この計画は夜をまたぐ行程として作成されています)'
      : '行程区分:日帰り(この計画は 1 日行程として作成されています)',
    `予備日:${FILL}`,
    meta.dataMode.value === 'global' && '※ これは利用者が追加した山で、Kelvaron が収録したルートデータはありません。',
    !covered && `※ ${pickStr(UI.bulletinUnavailable, 'ja')}`,
  ];
}

function routeBlock({ route, terrainTrust, bakedUnavailable }: TourPlan): Block {
  return [
    '■ ルート',
    ...(route ? routeFacts(route, terrainTrust !== null) : noRoute(bakedUnavailable)),
    `エスケープルート・悪天時の対応:${FILL}`,
  ];
}

function routeFacts({ name, lengthM, verticalM, maxSlope, aspect, ates }: NonNullable<TourPlan['route']>, isDefective: boolean): Block {
  return [
    `ルート:${name.value}`,
    [
      lengthM.value > 0 && `距離 ${(lengthM.value / 1000).toFixed(1)}km`,
      verticalM.value !== null && `標高差 +${roundHalfUp(verticalM.value)}m`,
      maxSlope.value !== null && `最大斜度 ${roundHalfUp(maxSlope.value)}°`,
      aspect.value && `斜面方位 ${aspect.value}`,
    ]
      .filter(Boolean)
      .join(' / '),
    ates.value && `ATES:${ates.value}(DEM 斜度からの推定であり、公式の ATES 評価ではありません)`,
    '※ 距離・標高差・斜度は数値標高モデル(DEM)からの計算値で、現地の実測ではありません。',
    isDefective &&
      '※ 標高差・最大斜度・斜面方位は、このルートの地形データに欠陥が見つかったため記載していません。ルートが存在しない、または危険であるという意味ではありません。地形図でご確認ください。',
  ];
}

const noRoute = (isNotLoaded: boolean): Block =>
  isNotLoaded
    ? [
        'ルート:この山のルートデータを端末に取得できませんでした(圏外、または未ダウンロード)。ルートを選ばなかったという意味ではありません。',
        `実際に予定しているルート:${FILL}`,
      ]
    : [`ルート:未選択。実際に予定しているルート:${FILL}`];

function itineraryBlock({ route, time, pace, window }: TourPlan): Block {
  if (!time) {
    const missing = route?.lengthM.value === 0 ? '距離' : '標高差';
    const reason = route ? `(このルートの${missing}データがありません)` : '';
    return ['■ 行程(見積り)', `所要時間:見積りできません${reason}。予定時刻:${FILL}`];
  }
  const { ascentH, descentH, totalH } = time.value;
  const { basis, personal, rateUp } = pace.value;
  return [
    '■ 行程(見積り)',
    '当日の積雪・ラッセル状況に合わせた推算ではありません。',
    ...(window ? timetable(window.value, time.value) : [`所要時間:往復 約${totalH}時間(出発時刻は未設定 — 出発予定:${FILL})`]),
    basis === 'yours' && personal
      ? `※ 見積りは Munter 法で、登りの速度には本人の過去 ${personal.n} 本の記録から出した中央値(${rateUp} 単位/時)を使っています。教科書の保守的な値ではありません。`
      : `※ 見積りは Munter 法(登り ${rateUp} 単位/時)に休憩・行動の余裕を加えたものです。実際はさらに延びることがあります。`,
    `※ 最高到達点の時刻と各区間の時間は、休憩・行動の余裕を登りと滑降の比で按分した所要時間の目安です(休憩を除いた行動時間は 登り ${ascentH}時間 / 滑降 ${descentH}時間)。`,
  ];
}

/** The rests are shared out between the way up and the way down. */
function timetable({ startH, endH, nextDay }: TourWindow, { ascentH, descentH, totalH }: TimeEstimate): string[] {
  const movingH = ascentH + descentH;
  const upH = (endH - startH) * (movingH > 0 ? ascentH / movingH : 0.5);
  const highPointH = startH + upH;
  const clock = (hour: number) => fmtClock(hourOfDay(hour));
  return [
    `${clock(startH)} 出発(登山口)`,
    `${clock(highPointH)} 頃 最高到達点(登り 約${roundHalfUp(upH, 1)}時間・休憩込み)`,
    `${clock(endH)} 頃 下山${nextDay ? '(翌日)' : ''}(滑降 約${roundHalfUp(endH - highPointH, 1)}時間・休憩込み)`,
    `合計 約${totalH}時間(往復)`,
  ];
}

const MARGIN: Readonly<Record<DaylightMargin['kind'], (hours: number) => string>> = {
  beforeSunset: (hours) => `見積りの下山時刻は日没の ${hours}時間前です(引き算であり、明るいうちに戻れる保証ではありません)`,
  afterSunset: (hours) => `見積りの下山時刻は日没の ${hours}時間後です(暗い中での行動を前提とした計画です)`,
  spare: (hours) => `見積り行動時間を引いた差:+${hours}時間(引き算であり、明るいうちに戻れる保証ではありません)`,
  exceeds: (hours) => `見積り行動時間は明るい時間を ${hours}時間 超えます(暗い中での行動を前提とした計画です)`,
};

function daylightBlock({ daylight, window }: TourPlan): Block {
  if (!daylight) return [];
  const { sunriseH, sunsetH, daylightH } = daylight.value;
  const margin = daylightMargin(daylight.value, window?.value);
  return [
    '■ 明るい時間',
    `日の出 ${fmtClock(sunriseH)} / 日没 ${fmtClock(sunsetH)}(明るい時間 ${daylightH}時間)`,
    margin && MARGIN[margin.kind](Math.abs(margin.hours)),
    '※ 平坦な地平線を前提とした天文計算です。稜線や谷では実際の日照時間は短くなります。',
  ];
}

function wayBackBlock({ route, reach, bakedUnavailable, reachUnavailable }: TourPlan): Block {
  const heading = '■ 復路(登り返し)';
  const toWrite = `実際に予定している復路:${FILL}`;
  if (!reach) {
    return [
      heading,
      bakedUnavailable || reachUnavailable
        ? 'この山の復路解析を端末に読み込み、検証できませんでした。解析が存在しないという意味ではありません。'
        : 'Kelvaron には、この山の計算済み復路解析が収録されていません。',
      toWrite,
    ];
  }
  const { sampled, maxClimbM, maxPushM, homeLabel, origin, crossesWarnLine, offGrid, unreachable } = reach.value;
  if (sampled === 0) {
    return [
      heading,
      route
        ? 'この山の復路解析には、この計画線が含まれていません。'
        : 'この山の復路解析はありますが、ルート未選択のためこの計画線は計算していません。',
      toWrite,
    ];
  }
  const about = unreachable > 0 ? '少なくとも' : '約';
  const walking = maxPushM === null ? '' : `、平地・登りの歩き${about} ${roundPushKm(maxPushM)}km`;
  return [
    heading,
    maxClimbM === null
      ? 'モデル上、このラインから復路が見つかりません(各地点が登り返し上限ラインの先)。'
      : `このラインの最も厳しい地点で${about} ${roundClimbM(maxClimbM)}m の登り返し${walking}(復路の目標:${osmPlaceLabel(homeLabel, 'trailhead', 'ja')})`,
    maxClimbM !== null && origin === 'baked' && '※ 全登山口のうち最短のものを採った値です。実際の出発地点によっては、より大きくなります。',
    crossesWarnLine && '※ このラインは、モデル上の登り返しがしきい値を超える地点(登り返し上限ライン)を通過します。',
    offGrid > 0 && '※ 一部の地点は分析グリッドの外で、この推定に含まれていません。',
    '※ 地形モデルによる推定であり、帰還できることの保証ではありません。',
  ];
}

function parkingBlock({ logistics }: TourPlan): Block {
  const places = logistics.parking.value.slice(0, MAX_CAR_PARKS);
  if (places.length === 0) return ['■ 駐車位置', `${FILL}(駐車場所・車両のナンバー)`];
  return [
    '■ 駐車位置',
    ...places.map(({ name, lat, lon, km }) => `${name || '駐車場'} (${lat.toFixed(5)}, ${lon.toFixed(5)}) — 山まで直線 ${km}km`),
    `使用予定の駐車場所・車両(ナンバー):${FILL}`,
  ];
}

function hazardsBlock(plan: TourPlan, withAges: boolean): Block {
  const zones = areaHazards(plan.meta.areaId.value, 'ja').map((zone, i) => ({
    ...zone,
    age: plan.hazards.value[i]?.alertAge ?? freshness('alert', zone.asOf, null),
  }));
  if (zones.length === 0) return [];
  const note = noteText(plan.hazards.note, 'ja');
  const warnings = note ? [note] : distinct(zones.map(({ age }) => staleLine(age, 'ja')));
  return [
    '■ この山の留意事項(Kelvaron 収録)',
    ...zones.flatMap(({ name, note, asOf, age }) => [`・${name} — ${note}`, `  ※ ${withAges ? freshnessStamp(age, 'ja') : asOf}`]),
    ...(withAges ? warnings.map((warning) => `※ ${warning}`) : []),
    ...distinct(zones.map(({ jmaVolcano }) => jmaVolcano)).map((code) => `※ 気象庁 現在の噴火警報・予報: ${jmaVolcanoUrl(code)}`),
  ];
}

const distinct = (texts: readonly (string | null | undefined)[]): string[] => [...new Set(texts.filter((text) => text != null))];

function dangerBlock({ danger, transcriptAge }: TourPlan, covered: boolean, withAges: boolean): Block {
  const heading = '■ 雪崩危険度';
  if (danger.value <= 0) {
    return [
      heading,
      covered
        ? '未記入 — 出発前に公式発表を確認します。Kelvaron が判定することはありません。'
        : '未記入。Kelvaron が判定することはありません。',
    ];
  }
  const { asOf, unknown, stale } = transcriptAge.danger;
  const toCheck = covered ? '出発前に最新の発表を確認します。' : '出発前に利用できる情報源と気象庁の情報を確認します。';
  const rating = dangerRating(danger.value, 'ja');
  return [
    heading,
    covered
      ? `${rating}(本人が公式発表を見て入力したものです。Kelvaron の判定ではありません。)`
      : `${rating}(本人が入力した値です。この山を対象とする公式発表には帰属できません。Kelvaron の判定ではありません。)`,
    unknown || asOf === null
      ? `※ 入力日:記録なし${covered ? ' — 本日の発表とは限りません。' : '。'}${toCheck}`
      : stale && withAges
        ? `※ 入力日:${asOf} — ${covered ? '本日の発表ではありません。' : 'この日付の危険度を示すものではありません。'}${toCheck}`
        : `※ 入力日:${asOf}`,
  ];
}

function filingBlock({ meta }: TourPlan): Block {
  const rows = areaStations(meta.areaId.value);
  return [
    `■ 提出先(${TODOKE_LINKS_ASOF} 時点で確認)`,
    ...TODOKE_LINKS.map(({ label, url }) => `・${label}: ${url}`),
    ...(rows.length > 0
      ? [
          `■ この山を管轄する警察署(${JURISDICTION_ASOF} 時点で確認)`,
          ...rows.flatMap((row) => {
            const { ja, tel, postal, addressJa } = row.station;
            const coverage = coverageLabel(row, 'ja');
            const munis = row.munis.join('・');
            return [
              `・${ja} 代表 ${tel}(〒${postal} ${addressJa})`,
              coverage ? `  この山のうち ${munis} を管轄 — ${coverage}` : `  この山(${munis})を管轄`,
            ];
          }),
          rows.length > 1 && '※ この山は市町村界をまたぐため、管轄が複数にわかれます。いずれの署に提出しても構いません。',
          '※ 上記は各署の代表番号です。緊急時は 110 番(警察)・119 番(消防)へ。',
        ]
      : ['■ この山を管轄する警察署:Kelvaron は確認していません(収録している山ではありません)。最寄りの警察署・交番にご確認ください。']),
    '※ 登山口の登山ポスト、警察署への郵送・FAX・メールでも提出できます。',
    '※ 提出はご自身で行ってください。Kelvaron が代理で提出することはありません。',
  ];
}
