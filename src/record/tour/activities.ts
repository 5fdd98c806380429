import { storedValue } from '@/core/storedValue';
import { type Lang, type LocalizedText, pickStr, T4 } from '@/core/text/text';
import type { Activity } from '@/recording/track/trackTypes';

type RecordActivity = {
  id: Activity;
  label: LocalizedText;
  /** Whether a new recording can be of this kind. Old ones are shown with it all the same. */
  offered: boolean;
};

export const RECORD_ACTIVITIES: readonly RecordActivity[] = [
  { id: 'ski-tour', label: T4('山スキー', 'Ski touring', '滑雪登山', '滑雪登山'), offered: true },
  { id: 'xc', label: T4('歩くスキー', 'XC ski', '越野滑雪', '越野滑雪'), offered: true },
  { id: 'run', label: T4('トレイルラン', 'Trail running', '越野跑', '越野跑'), offered: false },
  { id: 'hike', label: T4('登山', 'Hiking', '健行', '徒步'), offered: true },
];

/** Empty for an activity that is none of the known ones. */
export function actLabel(activity: string | undefined, lang: Lang): string {
  const known = RECORD_ACTIVITIES.find(({ id }) => id === activity);
  return known ? pickStr(known.label, lang) : '';
}

/** What the next recording is to be, as chosen the last time. */
export const chosenActivity = storedValue<Activity>(
  'kv.rec.activity',
  'ski-tour',
  (text) => RECORD_ACTIVITIES.find(({ id, offered }) => offered && id === text)?.id ?? null,
);
