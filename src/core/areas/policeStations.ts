import { SITES } from '@/core/sites';
import { type LocalizedText, T4 } from '@/core/text/text';

export type PoliceStation = {
  readonly id: string;
  readonly ja: string;
  readonly en: string;
  /** The general line. */
  readonly tel: string;
  readonly postal: string;
  readonly addressJa: string;
  readonly url: string;
  /** The municipalities it serves, as the police list them. */
  readonly covers: readonly string[];
};

/** The day on which these tables were last compared with the police's own pages, and where those begin. */
export const JURISDICTION_ASOF = '2026-07-31';
export const JURISDICTION_SOURCE = `${SITES.hokkaidoPolice}/intro/syozai/syozai.html`;

const stationPage = (name: string) => `${SITES.hokkaidoPolice}/00ps/${name}/`;

export const POLICE_STATIONS = {
  kutchan: {
    id: 'kutchan',
    ja: '倶知安警察署',
    en: 'Kutchan Police Station',
    tel: '0136-22-0110',
    postal: '044-0011',
    addressJa: '虻田郡倶知安町南1条東2丁目1番地',
    url: stationPage('kutchan-syo'),
    covers: ['倶知安町', 'ニセコ町', '喜茂別町', '京極町', '留寿都村', '真狩村', '蘭越町'],
  },
  iwanai: {
    id: 'iwanai',
    ja: '岩内警察署',
    en: 'Iwanai Police Station',
    tel: '0135-62-0110',
    postal: '045-0013',
    addressJa: '岩内郡岩内町字高台5番地',
    url: stationPage('iwanai-syo'),
    covers: ['岩内町', '共和町', '神恵内村', '泊村'],
  },
  yoichi: {
    id: 'yoichi',
    ja: '余市警察署',
    en: 'Yoichi Police Station',
    tel: '0135-22-0110',
    postal: '046-0015',
    addressJa: '余市郡余市町朝日町27番地',
    url: stationPage('yoichi-syo'),
    covers: ['余市町', '仁木町', '赤井川村', '古平町', '積丹町'],
  },
  sapporoMinami: {
    id: 'sapporoMinami',
    ja: '札幌方面南警察署',
    en: 'Sapporo Minami Police Station',
    tel: '011-552-0110',
    postal: '064-0929',
    addressJa: '札幌市中央区南29条西11丁目1番1号',
    url: stationPage('minami-syo'),
    covers: ['札幌市南区', '札幌市中央区(一部)'],
  },
  furano: {
    id: 'furano',
    ja: '富良野警察署',
    en: 'Furano Police Station',
    tel: '0167-22-0110',
    postal: '076-0022',
    addressJa: '富良野市若葉町11番1号',
    url: stationPage('furano-syo'),
    covers: ['富良野市', '上富良野町', '中富良野町', '南富良野町', '占冠村'],
  },
  asahikawaHigashi: {
    id: 'asahikawaHigashi',
    ja: '旭川東警察署',
    en: 'Asahikawa Higashi Police Station',
    tel: '0166-34-0110',
    postal: '078-8211',
    addressJa: '旭川市1条通25丁目487番地の6',
    url: stationPage('a-higashi-syo'),
    covers: ['旭川市(東部)', '東神楽町', '当麻町', '愛別町', '上川町', '東川町', '美瑛町'],
  },
  shintoku: {
    id: 'shintoku',
    ja: '新得警察署',
    en: 'Shintoku Police Station',
    tel: '0156-64-0110',
    postal: '081-0014',
    addressJa: '上川郡新得町4条南6丁目1番地2',
    url: stationPage('shintoku-syo'),
    covers: ['新得町', '清水町', '鹿追町'],
  },
  wakkanai: {
    id: 'wakkanai',
    ja: '稚内警察署',
    en: 'Wakkanai Police Station',
    tel: '0162-24-0110',
    postal: '097-0005',
    addressJa: '稚内市大黒1丁目6番48号',
    url: stationPage('wakkanai-syo'),
    covers: ['稚内市', '猿払村', '利尻町', '利尻富士町', '礼文町'],
  },
} as const satisfies Record<string, PoliceStation>;

/** The part of a mountain that lies in one municipality. */
export type JurisdictionSpan = {
  readonly muni: string;
  readonly stationId: keyof typeof POLICE_STATIONS;
  /** How many of the sample points over the mountain fell in it. */
  readonly hits: number;
  /** The part that it is, when that has a name. */
  readonly where?: LocalizedText;
};

const SUMMIT = T4('山頂', 'the summit itself', '山頂', '山顶');

const span = (muni: string, stationId: JurisdictionSpan['stationId'], hits: number, where?: LocalizedText): JurisdictionSpan => ({
  muni,
  stationId,
  hits,
  ...(where && { where }),
});

/** By peak: the number of sample points taken over the mountain, and where they fell. */
export const AREA_JURISDICTION: Readonly<Record<string, { readonly probes: number; readonly spans: readonly JurisdictionSpan[] }>> = {
  yotei: {
    probes: 99,
    spans: [
      span('真狩村', 'kutchan', 39),
      span('京極町', 'kutchan', 22),
      span('喜茂別町', 'kutchan', 19),
      span('倶知安町', 'kutchan', 13),
      span('ニセコ町', 'kutchan', 6),
    ],
  },
  asahidake: { probes: 36, spans: [span('東川町', 'asahikawaHigashi', 35), span('上川町', 'asahikawaHigashi', 1)] },
  shiribetsudake: { probes: 18, spans: [span('留寿都村', 'kutchan', 17), span('真狩村', 'kutchan', 1)] },
  tokachidake: {
    probes: 86,
    spans: [span('上富良野町', 'furano', 65), span('美瑛町', 'asahikawaHigashi', 19), span('新得町', 'shintoku', 2)],
  },
  annupuri: { probes: 47, spans: [span('ニセコ町', 'kutchan', 34), span('倶知安町', 'kutchan', 10), span('蘭越町', 'kutchan', 3)] },
  iwaonupuri: { probes: 40, spans: [span('倶知安町', 'kutchan', 23), span('蘭越町', 'kutchan', 9), span('ニセコ町', 'kutchan', 8)] },
  chisenupuri: { probes: 41, spans: [span('蘭越町', 'kutchan', 40), span('共和町', 'iwanai', 1, SUMMIT)] },
  mekunnaidake: { probes: 38, spans: [span('蘭越町', 'kutchan', 37), span('岩内町', 'iwanai', 1, SUMMIT)] },
  yoichidake: { probes: 15, spans: [span('赤井川村', 'yoichi', 13), span('札幌市南区', 'sapporoMinami', 2)] },
  muineyama: { probes: 35, spans: [span('札幌市南区', 'sapporoMinami', 29), span('京極町', 'kutchan', 6)] },
  furanodake: { probes: 42, spans: [span('上富良野町', 'furano', 42)] },
  sandanyama: { probes: 41, spans: [span('上富良野町', 'furano', 41)] },
  kurodake: { probes: 24, spans: [span('上川町', 'asahikawaHigashi', 24)] },
  rishiri: { probes: 44, spans: [span('利尻富士町', 'wakkanai', 44)] },
};

export const MUNI_ROMANISED: Readonly<Record<string, string>> = {
  真狩村: 'Makkari',
  京極町: 'Kyogoku',
  喜茂別町: 'Kimobetsu',
  倶知安町: 'Kutchan',
  ニセコ町: 'Niseko',
  蘭越町: 'Rankoshi',
  留寿都村: 'Rusutsu',
  東川町: 'Higashikawa',
  上川町: 'Kamikawa',
  美瑛町: 'Biei',
  上富良野町: 'Kamifurano',
  新得町: 'Shintoku',
  共和町: 'Kyowa',
  岩内町: 'Iwanai',
  赤井川村: 'Akaigawa',
  札幌市南区: 'Sapporo Minami-ku',
  利尻富士町: 'Rishirifuji',
};
