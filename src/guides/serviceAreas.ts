import { CANONICAL_WEB_ORIGIN } from '@/backend/settings';
import { isCalendarDate } from '@/core/calendar';
import type { Lang } from '@/core/text/text';

/** Where the guides of a peak work. */
const SERVICE_AREAS: ReadonlyMap<string, string> = new Map([
  ['yotei', 'niseko'],
  ['furanodake', 'furano'],
  ['asahidake', 'asahikawa'],
]);

/** The guide service area of a peak; null for a peak that belongs to none. */
export const guideServiceAreaForTerrain = (terrainId: string): string | null => SERVICE_AREAS.get(terrainId) ?? null;

/** What the user wants a guide for. The web page takes over what it understands. */
export type GuideReferral = {
  terrainId: string;
  /** As in "yotei-2". */
  routeId?: string;
  date?: string;
  level?: string;
};

const LEVELS: readonly string[] = ['intro', 'intermediate', 'advanced', 'expert'];

/** The web page on which to ask for a guide; null for a peak without a service area. */
export function appGuideReferralUrl(
  lang: Lang,
  { terrainId: terrain, routeId: route = '', date = '', level = '' }: GuideReferral,
  origin = CANONICAL_WEB_ORIGIN,
): string | null {
  const area = guideServiceAreaForTerrain(terrain);
  if (!area) return null;
  const isRoute = route.startsWith(`${terrain}-`) && /^[1-9]\d*$/.test(route.slice(terrain.length + 1));
  const query = new URLSearchParams({
    source: 'app-plan',
    area,
    terrain,
    ...(isRoute && { route }),
    ...(isCalendarDate(date) && { date }),
    ...(LEVELS.includes(level) && { level }),
  });
  return `${origin.replace(/\/$/, '')}${lang === 'ja' ? '/ja' : ''}/guides/?${query}`;
}
