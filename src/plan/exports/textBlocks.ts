import { DANGER } from '@/core/ratings';
import { type Lang, pickStr } from '@/core/text/text';

/** The lines of one paragraph. What does not apply is no text. */
export type Block = readonly (string | false | null)[];

/** One line below the other, and a blank line between the blocks. */
export const textOfBlocks = (blocks: readonly Block[]): string =>
  blocks
    .map((lines) => lines.filter(Boolean).join('\n'))
    .filter(Boolean)
    .join('\n\n');

/** "43.5000, 142.8000" for a peak that the user added: its name may mean nothing to others. Null for the app's own peaks. */
export function placeOfAddedPeak(areaId: string): string | null {
  const [, lat, lon] = /^global-([-.\d]+)_([-.\d]+)$/.exec(areaId) ?? [];
  return lat && lon ? `${lat}, ${lon}` : null;
}

/** "3 — Considerable". */
export function dangerRating(level: number, lang: Lang): string {
  const label = DANGER[level]?.label;
  return label ? `${level} — ${pickStr(label, lang)}` : String(level);
}
