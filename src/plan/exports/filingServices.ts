import { areaById } from '@/core/areas/areas';
import { SITES } from '@/core/sites';
import { type Lang, type LocalizedText, pickStr } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import type { TourPlan } from '@/plan/tourPlan';

/** Where a climbing plan (登山届) can be filed. The app only opens these pages. */
export type TodokeService = { id: 'police' | 'compass'; label: LocalizedText; url: string } & (
  | { prefill: 'none' }
  /** Its planning map can be opened at a mountain. */
  | { prefill: 'query'; prefillScope: 'map-center'; prefillUrl: string }
);

export type TodokeServiceTarget = { url: string; prefill: 'none' } | { url: string; prefill: 'query'; prefillScope: 'map-center' };

export const TODOKE_SUBMISSION_SERVICES: readonly TodokeService[] = [
  { id: 'police', label: UI.todokePoliceLink, url: `${SITES.hokkaidoPolice}/consult/yama-mail/tozan_mail.html`, prefill: 'none' },
  {
    id: 'compass',
    label: UI.todokeCompassLink,
    url: `${SITES.compass}/reportedit.php?new`,
    prefill: 'query',
    prefillScope: 'map-center',
    prefillUrl: `${SITES.compass}/field.php`,
  },
];

/** As the Japanese draft lists them. */
export const TODOKE_LINKS: readonly { id: TodokeService['id'] | 'yamap'; label: string; url: string }[] = [
  ...TODOKE_SUBMISSION_SERVICES.map(({ id, label, url }) => ({ id, label: pickStr(label, 'ja'), url })),
  { id: 'yamap', label: 'YAMAP(道警と閲覧協定)', url: `${SITES.yamap}/plans/new` },
];

/** The day on which these links were last confirmed. */
export const TODOKE_LINKS_ASOF = '2026-09-06';

/** The service's page for the plan: its map at the mountain where that can be asked for, else the empty form. */
export function todokeServiceLink(service: TodokeService, plan: TourPlan): TodokeServiceTarget {
  const area = areaById(plan.meta.areaId.value);
  if (service.prefill === 'none' || !area?.center.every(Number.isFinite)) return { url: service.url, prefill: 'none' };
  const [lon, lat] = area.center;
  const { prefill, prefillScope, prefillUrl } = service;
  return { url: `${prefillUrl}?x=${lon}&y=${lat}&zoom=28&mode=1`, prefill, prefillScope };
}

export const todokeServiceHint = ({ prefill }: TodokeServiceTarget, lang: Lang): string =>
  pickStr(prefill === 'query' ? UI.todokeServiceMapHint : UI.todokeServicePasteHint, lang);
