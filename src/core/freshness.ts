import { dayGap } from './calendar';
import { type Lang, type LocalizedText, pickStr, T4 } from './text/text';

/** What a dated fact is: transcribed from the day's bulletin, a volcano's alert level, or a fact checked now and then. */
export type FreshnessKind = 'transcript' | 'alert' | 'reference';

/** The age in whole days up to which a fact counts as fresh. */
export const FRESH_LIMIT_DAYS: Readonly<Record<FreshnessKind, number>> = { transcript: 0, alert: 7, reference: 365 };

export type Freshness = {
  kind: FreshnessKind;
  /** The fact's date, null without a valid one. */
  asOf: string | null;
  /** Empty without a valid one. */
  today: string;
  ageDays: number | null;
  stale: boolean;
  limitDays: number;
  /** Either date is missing or invalid. */
  unknown: boolean;
};

/** A date as YYYY-MM-DD. The month's length is not tested. */
export const isIsoDate = (value: unknown): value is string =>
  typeof value === 'string' && /^\d{4}-(0[1-9]|1[0-2])-(0[1-9]|[12]\d|3[01])$/.test(value);

/** Judges a fact's age. A date after today counts as today's. */
export function freshness(kind: FreshnessKind, asOf: unknown, today: unknown): Freshness {
  const limitDays = FRESH_LIMIT_DAYS[kind];
  if (isIsoDate(asOf) && isIsoDate(today)) {
    const ageDays = Math.max(0, dayGap(asOf, today));
    return { kind, asOf, today, ageDays, stale: ageDays > limitDays, limitDays, unknown: false };
  }
  return {
    kind,
    asOf: isIsoDate(asOf) ? asOf : null,
    today: isIsoDate(today) ? today : '',
    ageDays: null,
    stale: true,
    limitDays,
    unknown: true,
  };
}

export function isTodaysTranscript(asOf: unknown, today: unknown): boolean {
  return !freshness('transcript', asOf, today).stale;
}

type StampWords = { today: LocalizedText; dated: LocalizedText; undated: LocalizedText };

const TRANSCRIBED: StampWords = {
  today: T4('今日 入力', 'transcribed today', '今天記的', '今天记的'),
  dated: T4('入力', 'transcribed', '記的', '记的'),
  undated: T4('入力日 不明', 'transcription date unknown', '不知道是哪天記的', '不知道是哪天记的'),
};
const ENTERED: StampWords = {
  today: T4('今日 入力', 'entered today', '今天輸入', '今天输入'),
  dated: T4('入力', 'entered', '輸入', '输入'),
  undated: T4('入力日 不明', 'entry date unknown', '不知道是哪天輸入', '不知道是哪天输入'),
};
const CONFIRMED: StampWords = {
  today: T4('今日 確認', 'confirmed today', '今天確認', '今天确认'),
  dated: T4('確認', 'confirmed', '確認', '确认'),
  undated: T4('確認日 不明', 'confirmation date unknown', '不知道是哪天確認的', '不知道是哪天确认的'),
};

const daysAgo = (days: number): LocalizedText =>
  T4(`${days}日前`, days === 1 ? '1 day ago' : `${days} days ago`, `${days} 天前`, `${days} 天前`);

/** The short stamp beside a fact. `covered`: a bulletin exists for the peak, else its levels are the user's own entries. */
export function freshnessStamp(fact: Freshness, lang: Lang, covered = true): string {
  const words = fact.kind !== 'transcript' ? CONFIRMED : covered ? TRANSCRIBED : ENTERED;
  if (fact.asOf === null || fact.ageDays === null) return pickStr(words.undated, lang);
  if (fact.ageDays === 0) return pickStr(words.today, lang);
  return `${fact.asOf} ${pickStr(words.dated, lang)} · ${pickStr(daysAgo(fact.ageDays), lang)}`;
}

const STALE_ALERT = T4(
  'Kelvaron が最後に確認した内容です。噴火警戒レベルは予告なく変わります。気象庁の最新の発表を確認してください。',
  'This is what Kelvaron last confirmed. Eruption alert levels change without notice — check the live JMA bulletin.',
  '這是 Kelvaron 最後確認的內容。火山噴發警戒等級隨時可能變動，請查看氣象廳的最新公告。',
  '这是 Kelvaron 最后确认的内容。火山喷发警戒等级随时可能变动，请查看气象厅的最新公告。',
);
const STALE_REFERENCE = T4(
  'しばらく再確認していない情報です。公式ページで確かめてください。',
  'We have not re-checked this for a while. Confirm it on the official page.',
  '這項資訊已有一段時間沒有重新確認，請到官方網頁查證。',
  '这项信息已有一段时间没有重新确认，请到官方网页查证。',
);
const STALE_TRANSCRIPT = {
  undated: T4(
    'いつの情報を入力したものか分かりません。今日の公式の雪崩情報を読み直してください。',
    "We do not know when this was transcribed. Read today's official bulletin again.",
    '不知道這是哪天記的。請重新閱讀今天的官方雪崩公報。',
    '不知道这是哪天记的。请重新阅读今天的官方雪崩公报。',
  ),
  dated: T4(
    '今日の雪崩情報ではありません。雪崩情報は毎日更新されます。今日のものを読んで入力し直してください。',
    "This is not today's bulletin. Avalanche bulletins are reissued every day — read today's and enter it again.",
    '這不是今天的雪崩公報。公報每天更新，請閱讀今天的公報後重新輸入。',
    '这不是今天的雪崩公报。公报每天更新，请阅读今天的公报后重新输入。',
  ),
};
const STALE_ENTRY = {
  undated: T4(
    'この値をいつ入力したか分かりません。この山の公式な雪崩危険度とみなすことはできません。下の情報源と気象庁を確認してください。',
    'We do not know when this value was entered. It cannot be attributed to an authoritative avalanche rating for this mountain — check the sources listed below and JMA.',
    '不知道這個數值是哪天輸入的，不能視為這座山的官方雪崩危險等級。請查看下方的資料來源與氣象廳。',
    '不知道这个数值是哪天输入的，不能视为这座山的官方雪崩危险等级。请查看下方的资料来源与气象厅。',
  ),
  dated: T4(
    'この値は今日入力したものではなく、この山の公式な雪崩危険度とみなすこともできません。下の情報源と気象庁を確認してください。',
    'This value was not entered today and cannot be attributed to an authoritative avalanche rating for this mountain — check the sources listed below and JMA.',
    '這個數值不是今天輸入的，也不能視為這座山的官方雪崩危險等級。請查看下方的資料來源與氣象廳。',
    '这个数值不是今天输入的，也不能视为这座山的官方雪崩危险等级。请查看下方的资料来源与气象厅。',
  ),
};

/** The warning beside a fact that is too old; null while it is fresh. */
export function staleLine(fact: Freshness, lang: Lang, covered = true): string | null {
  if (!fact.stale) return null;
  if (fact.kind === 'alert') return pickStr(STALE_ALERT, lang);
  if (fact.kind === 'reference') return pickStr(STALE_REFERENCE, lang);
  const lines = covered ? STALE_TRANSCRIPT : STALE_ENTRY;
  return pickStr(fact.unknown ? lines.undated : lines.dated, lang);
}
