import { type Lang, type LocalizedText, pickStr, T4 } from '@/core/text/text';
import { AREA_JURISDICTION, MUNI_ROMANISED, POLICE_STATIONS, type PoliceStation } from './policeStations';

const COVERAGE = {
  most: T4('山域の大部分', 'most of the mountain', '山域的大部分', '山域的大部分'),
  part: T4('山域の一部', 'part of the mountain', '山域的一部分', '山域的一部分'),
  few: T4('ごく一部', 'a small part of it', '其中很小的一部分', '其中很小的一部分'),
};

/** One station's share of a mountain. */
export type JurisdictionRow = {
  station: PoliceStation;
  munis: string[];
  hits: number;
  probes: number;
  coverage: 'all' | keyof typeof COVERAGE;
  /** The named parts of the mountain that are the station's. */
  where: LocalizedText[];
};

/** The stations that cover a peak, the largest share first; none for a peak that the user added. */
export function areaStations(areaId: string): JurisdictionRow[] {
  const entry = Object.hasOwn(AREA_JURISDICTION, areaId) ? AREA_JURISDICTION[areaId]! : { probes: 0, spans: [] };
  const ids = [...new Set(entry.spans.map(({ stationId }) => stationId))];
  return ids
    .map((id): JurisdictionRow => {
      const spans = entry.spans.filter(({ stationId }) => stationId === id);
      const hits = spans.reduce((sum, span) => sum + span.hits, 0);
      return {
        station: POLICE_STATIONS[id],
        munis: spans.map(({ muni }) => muni),
        hits,
        probes: entry.probes,
        coverage: ids.length === 1 ? 'all' : coverageOf(hits / entry.probes),
        where: spans.flatMap(({ where }) => where ?? []),
      };
    })
    .sort((a, b) => b.hits - a.hits);
}

export const spansStations = (areaId: string): boolean => areaStations(areaId).length > 1;

const coverageOf = (share: number): keyof typeof COVERAGE => (share >= 0.5 ? 'most' : share >= 0.1 ? 'part' : 'few');

/** How much of the mountain a station covers; null when it is all of it. */
export function coverageLabel({ coverage, where }: JurisdictionRow, lang: Lang): string | null {
  if (coverage === 'all') return null;
  const places = where.map((place) => pickStr(place, lang)).join('・');
  return pickStr(COVERAGE[coverage], lang) + (places && `（${places}）`);
}

/** The Japanese name always stands first: it is the one to say and to look for. */
export const stationLabel = ({ ja, en }: PoliceStation, lang: Lang): string => (lang === 'ja' ? ja : `${ja}（${en}）`);

export const muniLabel = (muni: string, lang: Lang): string =>
  lang !== 'ja' && Object.hasOwn(MUNI_ROMANISED, muni) ? `${muni} ${MUNI_ROMANISED[muni]}` : muni;
