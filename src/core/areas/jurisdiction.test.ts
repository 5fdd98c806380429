import { expect, test } from 'vitest';
import { AREAS } from './areas';
import { areaHazards } from './hazards';
import { areaStations, coverageLabel, muniLabel, spansStations, stationLabel } from './jurisdiction';
import { AREA_JURISDICTION, MUNI_ROMANISED } from './policeStations';

const shares = (areaId: string) => areaStations(areaId).map(({ station, hits, coverage }) => `${station.id} ${hits} ${coverage}`);

test('the stations of a peak, by their share of it', () => {
  expect(shares('yotei')).toEqual(['kutchan 99 all']);
  expect(shares('tokachidake')).toEqual(['furano 65 most', 'asahikawaHigashi 19 part', 'shintoku 2 few']);
  expect(shares('muineyama')).toEqual(['sapporoMinami 29 most', 'kutchan 6 part']);
  expect(shares('global-43.0000_142.0000')).toEqual([]);
  expect(
    AREAS.map(({ id }) => id)
      .filter(spansStations)
      .join(),
  ).toBe('tokachidake,chisenupuri,mekunnaidake,yoichidake,muineyama');
});

test('every sample point of every peak lies in a municipality with a name to read', () => {
  expect(Object.keys(AREA_JURISDICTION).sort()).toEqual(AREAS.map(({ id }) => id).sort());
  for (const [areaId, { probes, spans }] of Object.entries(AREA_JURISDICTION)) {
    expect(
      spans.reduce((sum, { hits }) => sum + hits, 0),
      areaId,
    ).toBe(probes);
    for (const { muni } of spans) expect(MUNI_ROMANISED, areaId).toHaveProperty([muni]);
  }
});

test('labels keep the Japanese name for whoever has to say it', () => {
  const [most, few] = areaStations('chisenupuri');
  expect([coverageLabel(most!, 'en'), coverageLabel(few!, 'en')]).toEqual([
    'most of the mountain',
    'a small part of it（the summit itself）',
  ]);
  expect(coverageLabel(few!, 'ja')).toBe('ごく一部（山頂）');
  expect(coverageLabel(areaStations('yotei')[0]!, 'en')).toBeNull();
  expect(stationLabel(most!.station, 'zh-Hant')).toBe('倶知安警察署（Kutchan Police Station）');
  expect(stationLabel(most!.station, 'ja')).toBe('倶知安警察署');
  expect([muniLabel('札幌市南区', 'en'), muniLabel('札幌市南区', 'ja'), muniLabel('constructor', 'en')]).toEqual([
    '札幌市南区 Sapporo Minami-ku',
    '札幌市南区',
    'constructor',
  ]);
});

test('the hazard zones of a peak come in one language, the most important first', () => {
  const counts = AREAS.map(({ id }) => areaHazards(id, 'en').length).filter((count) => count > 0);
  expect(counts).toEqual([2, 8, 1, 4]);
  expect(areaHazards('tokachidake', 'en')[0]).toMatchObject({ kind: 'restriction-zone', radiusM: 1500, jmaVolcano: '108' });
  expect(areaHazards('sandanyama', 'zh-Hans')[1]!.name).toBe('62-2 火口（最活跃）');
  expect(areaHazards('global-43.0000_142.0000', 'en')).toEqual([]);
});
