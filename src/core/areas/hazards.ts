import { type Lang, pickStr } from '@/core/text/text';
import { AREA_HAZARDS, type HazardZone } from './hazardZones';

/** A hazard zone with its texts in one language. */
export type AreaHazard = Omit<HazardZone, 'name' | 'note'> & { name: string; note: string };

export const areaHazards = (areaId: string, lang: Lang): AreaHazard[] =>
  (Object.hasOwn(AREA_HAZARDS, areaId) ? AREA_HAZARDS[areaId]! : []).map((zone) => ({
    ...zone,
    name: pickStr(zone.name, lang),
    note: pickStr(zone.note, lang),
  }));
