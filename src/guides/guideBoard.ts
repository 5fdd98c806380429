import { isRecord, rowsOf } from '@/core/json';
import type { LocalizedText } from '@/core/text/text';
import { eventEndMs, type GuideEvent } from './events/guideEvent';
import { guideServiceAreaForTerrain } from './serviceAreas';
import { addressOf, localizeFromContract, textOf, textsOf, upTo } from './serviceReplies';

type GuideQual = { body: string; level: string; verified: boolean };

export type Guide = {
  id: string;
  name: LocalizedText;
  bio: LocalizedText;
  photoUrl: string;
  /** Ids of guide service areas. */
  baseArea: string;
  serviceAreas: readonly string[];
  /** Short codes, as in "ja". */
  langs: readonly string[];
  quals: readonly GuideQual[];
  /** The guide's own page. */
  url: LocalizedText;
};

export function parseGuide(value: unknown): Guide | null {
  const id = isRecord(value) && textOf(value.id);
  if (!id) return null;
  return {
    id,
    name: localizeFromContract(value.name),
    bio: localizeFromContract(value.bio, upTo(280)),
    photoUrl: addressOf(value.photoUrl),
    baseArea: textOf(value.baseArea),
    serviceAreas: textsOf(value.serviceAreas),
    langs: textsOf(value.langs),
    quals: rowsOf(value.quals, parseQual),
    url: localizeFromContract(value.url, addressOf),
  };
}

function parseQual(value: unknown): GuideQual | null {
  const body = isRecord(value) && textOf(value.body);
  return body ? { body, level: textOf(value.level), verified: value.verified === true } : null;
}

/** The guides who work in a peak's service area, and all others. */
export function guidesForTerrain(guides: readonly Guide[], terrainId: string): { here: Guide[]; elsewhere: Guide[] } {
  const area = guideServiceAreaForTerrain(terrainId);
  const isHere = ({ baseArea, serviceAreas }: Guide) => area !== null && (baseArea === area || serviceAreas.includes(area));
  return { here: guides.filter(isHere), elsewhere: guides.filter((guide) => !isHere(guide)) };
}

/** Whoever is late for an event still finds it. */
const GRACE_MS = 6 * 3_600_000;

/** What is still to come, by its start: first on the peak itself, then in its service area, then everywhere else. */
export function eventsForTerrain(events: readonly GuideEvent[], terrainId: string, nowMs: number): GuideEvent[] {
  const area = guideServiceAreaForTerrain(terrainId);
  const distance = (event: GuideEvent) => (terrainId && event.terrainId === terrainId ? 0 : area && event.area === area ? 1 : 2);
  return events
    .filter((event) => (eventEndMs(event) ?? Number.NEGATIVE_INFINITY) >= nowMs - GRACE_MS)
    .sort((a, b) => distance(a) - distance(b) || (a.startsAt < b.startsAt ? -1 : Number(a.startsAt > b.startsAt)));
}
