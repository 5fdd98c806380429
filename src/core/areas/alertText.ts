import type { Lang, LocalizedText } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { type Area, sourceByKind } from './areas';

/** What a peak's standing alert is about: its volcano, or what the avalanche bulletins leave out. */
export const alertTitle = ({ sources }: Area): LocalizedText =>
  sourceByKind(sources, 'volcano') ? UI.volcAlert : UI.bulletinCoverageTitle;

/** A peak's standing alert in the reader's language; it is written in Japanese, " / " and English. */
export function alertText({ alert = '', alertInChinese }: Area, lang: Lang): string {
  const [ja, en] = alert.split(' / ');
  return { ja, en, ...alertInChinese }[lang] ?? alert;
}
