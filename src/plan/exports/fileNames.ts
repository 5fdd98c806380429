import { twoDigits } from '@/core/numbers';
import type { TourPlan } from '@/plan/tourPlan';

/** A file name may have 255 bytes in all; this leaves room for date and extension. */
const MAX_SLUG_BYTES = 150;

/** A name as a part of a file name: letters and digits of any script stay, everything between them becomes one hyphen. */
export const slug = (name: string, fallback: string): string => trimHyphens(cutToBytes(hyphenated(name), MAX_SLUG_BYTES)) || fallback;

/** The slug of at most so many UTF-16 units, for names that come from elsewhere. */
export function shortSlug(name: string, maxLength: number, fallback: string): string {
  // Half of a surrogate pair is no character and cannot be written.
  const cut = hyphenated(name)
    .slice(0, maxLength)
    .replace(/[\uD800-\uDBFF]$/, '');
  return cut || fallback;
}

/** "kelvaron-2026-01-10-0930-Yotei", on the phone's own clock. */
export function tourStem(startedAtMs: number, name: string | null): string {
  const start = new Date(startedAtMs);
  const day = [start.getFullYear(), twoDigits(start.getMonth() + 1), twoDigits(start.getDate())].join('-');
  return `kelvaron-${day}-${twoDigits(start.getHours())}${twoDigits(start.getMinutes())}-${slug(name ?? '', 'tour')}`;
}

/** "kelvaron-plan-2026-01-10-Yotei"; every export of one kind of one plan has the same. */
export const planStem = ({ meta }: TourPlan, kind = 'plan'): string =>
  `kelvaron-${kind}-${meta.date.value.replace(/[^\d-]/g, '') || 'plan'}-${slug(meta.areaName.value, 'plan')}`;

export const planFileName = (plan: TourPlan, extension: string): string => `${planStem(plan)}.${extension}`;

const hyphenated = (name: string): string => trimHyphens(name.replace(/[^\p{L}\p{N}_-]+/gu, '-'));

const trimHyphens = (text: string): string => text.replace(/^-+|-+$/g, '');

function cutToBytes(text: string, maxBytes: number): string {
  const encoder = new TextEncoder();
  let bytes = 0;
  let kept = '';
  for (const character of text) {
    bytes += encoder.encode(character).length;
    if (bytes > maxBytes) break;
    kept += character;
  }
  return kept;
}
