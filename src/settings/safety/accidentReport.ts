import type { Area } from '@/core/areas/areas';
import { isAround } from '@/core/areas/facilityAreas';
import { stampInJapan } from '@/core/calendar';
import { coordinatesText, isPlace, type Place } from '@/core/geo';
import { finite } from '@/core/numbers';
import { type Lang, sayIn, T4 } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import type { PhoneLocation } from '@/platform/contract';

const LABELS = {
  planningArea: T4('計画で選択した山', 'Planning area', '計畫選擇的山區', '计划选择的山区'),
  measured: T4('GPS測定時刻', 'GPS measured', 'GPS 測量時間', 'GPS 测量时间'),
  accuracy: T4('水平精度', 'Horizontal accuracy', '水平精度', '水平精度'),
};

/** Where the user was, for the rescuers. */
export type ReportFix = Place & { accuracyM: number | null; timestampMs: number | null };

export function reportFixOf({ coords, timestamp }: PhoneLocation): ReportFix {
  const place = { lat: coords.latitude, lon: coords.longitude };
  if (!isPlace(place)) throw new Error('the phone named no place');
  const accuracyM = finite(coords.accuracy);
  const isDate = timestamp > 0 && !Number.isNaN(new Date(timestamp).getTime());
  return { ...place, accuracyM: accuracyM !== null && accuracyM >= 0 ? accuracyM : null, timestampMs: isDate ? timestamp : null };
}

export function measuredLine({ accuracyM, timestampMs }: ReportFix, lang: Lang): string {
  const say = sayIn(lang);
  const time = timestampMs === null ? '—' : `${stampInJapan(timestampMs)} JST`;
  const accuracy = accuracyM === null ? '—' : `±${Math.ceil(accuracyM)} m`;
  return `${say(LABELS.measured)}: ${time} · ${say(LABELS.accuracy)}: ${accuracy}`;
}

/** Whether the user is known to be on another mountain than the selected one. */
export const isElsewhere = (fix: ReportFix | null, area: Area | undefined): boolean =>
  fix !== null && area !== undefined && !isAround(area, fix);

/** Null for a user who is elsewhere: a name would lead the rescuers astray. */
export const planningAreaLine = (fix: ReportFix | null, area: Area | undefined, lang: Lang): string | null =>
  isElsewhere(fix, area) ? null : `${sayIn(lang)(LABELS.planningArea)}: ${area ? `${area.name}（${area.region}）` : '—'}`;

/** To be read out to the police, or sent. Blanks are left for what only the caller knows. */
export function accidentReport(fix: ReportFix | null, area: Area | undefined, lang: Lang): string {
  const say = sayIn(lang);
  return [
    say(UI.repHead),
    `${say(UI.repLocation)}: ${fix ? coordinatesText(fix) : say(UI.repLocUnset)}`,
    fix && measuredLine(fix, lang),
    planningAreaLine(fix, area, lang),
    say(UI.repSituation),
    say(UI.repCondition),
    say(UI.repCaller),
    say(UI.repStayOnLine),
  ]
    .filter((line) => line !== null)
    .join('\n');
}
