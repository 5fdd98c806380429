import type { Lang } from '@/core/text/text';

/** Day and time on the phone's own clock; nothing for a time that is not known. */
export function chatTime(at: number | string, lang: Lang): string {
  const time = new Date(at || Number.NaN);
  if (Number.isNaN(time.getTime())) return '';
  return time.toLocaleString(lang === 'en' ? 'en-GB' : lang, { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' });
}
