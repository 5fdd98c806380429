import type { Lang } from '@/core/text/text';
import type { Area } from './areas';

/** A peak's standing alert in the reader's language; it is written in Japanese, " / " and English. */
export function alertText({ alert = '', alertInChinese }: Area, lang: Lang): string {
  const [ja, en] = alert.split(' / ');
  return { ja, en, ...alertInChinese }[lang] ?? alert;
}
