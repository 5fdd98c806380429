import { expect, test } from 'vitest';
import type { DriftSummary } from './driftSummary';
import { driftComputingLine, driftLoadedLine, driftReading, driftRidgeLine, driftTimeLabel, loadedAspectsPhrase } from './driftWording';

/** Monday. */
const times = Array.from({ length: 24 }, (_, hour) => `2025-01-13T${String(hour).padStart(2, '0')}:00`);
const SOUTH_EAST = [0, 0, 0, 0.5, 0.4, 0.1, 0, 0];
const SUMMARY: DriftSummary = {
  fromIdx: 0,
  uptoIdx: 5,
  newSnowCm: 12.4,
  transportedShare: 0.4,
  dominantFromDeg: 300,
  windRangeKmh: [18, 31],
  ridgeMaxKmh: 54,
  ridgeMaxTime: '2025-01-13T03:00',
  loadedAspects8: SOUTH_EAST,
  noSnow: false,
  noTransport: false,
};
const read = (changes: Partial<DriftSummary>, lang: 'en' | 'ja' | 'zh-Hant' | 'zh-Hans' = 'en') =>
  Object.values(driftReading({ ...SUMMARY, ...changes }, { times, nowIdx: 5, lang }));

test('reads what snow and wind did, in each language', () => {
  expect(read({})).toEqual([
    'Last 6 h: ~12 cm new snow. Wind in this period: mostly from NW, 20–30 km/h.',
    'Likely loaded: SE–S slopes. Likely scoured: ridges and NW slopes.',
  ]);
  expect(read({}, 'ja')).toEqual([
    '過去6時間 新雪 約12 cm。この間の風：主に北西風 20–30 km/h。',
    '吹きだまりやすい：南東〜南向き斜面。削られやすい：稜線と北西向き斜面。',
  ]);
  expect(read({}, 'zh-Hant')).toEqual([
    '過去 6 小時新雪約 12 cm。期間風向：多為西北風（20–30 km/h）。',
    '可能風積：東南〜南向坡；可能吹蝕：稜線與西北向坡。',
  ]);
  expect(read({}, 'zh-Hans')[1]).toBe('可能风积：东南〜南向坡；可能吹蚀：棱线与西北向坡。');
});

test('leaves out what is not known, and marks the forecast', () => {
  expect(read({ dominantFromDeg: null, windRangeKmh: null, loadedAspects8: Array(8).fill(0) })).toEqual([
    'Last 6 h: ~12 cm new snow. Wind in this period: mostly variable.',
    'Likely scoured: ridges.',
  ]);
  expect(read({ newSnowCm: 0.5, noTransport: true })).toEqual(['Last 6 h: ~1 cm new snow.', 'Little of it moved by wind (estimated)']);
  expect(read({ uptoIdx: 8, noSnow: true })).toEqual(['Mon 00:00–Mon 08:00 (incl. forecast): no snowfall', '']);
  expect(read({ uptoIdx: 3, noSnow: true }, 'ja')).toEqual(['月 00:00〜月 03:00 降雪なし', '']);
  expect(read({ uptoIdx: -1 })).toEqual(['Wind data unavailable', '']);
  expect(read({ windRangeKmh: [1, 4] })[0]).toContain('from NW, 5 km/h.');
  expect(read({ windRangeKmh: [22, 23] })[0]).toContain('20–25 km/h');
});

test('names the loaded aspects', () => {
  const phrase = (nw: number, n: number, ne: number) => loadedAspectsPhrase([n, ne, 0, 0, 0, 0, 0, nw], 'en');
  expect([phrase(0.8, 1, 0.8), phrase(0.7, 1, 0.8), phrase(0.7, 1, 0.7), phrase(0, 0, 0)]).toEqual(['NW–NE', 'N–NE', 'N', null]);
  expect(driftLoadedLine(SUMMARY, 'en')).toBe('Lee aspects (from wind direction): SE–S');
  expect(driftLoadedLine(SUMMARY, 'ja')).toBe('風下側の斜面（風向から推定）：南東〜南');
  expect([driftLoadedLine(null, 'en'), driftLoadedLine({ ...SUMMARY, noTransport: true }, 'en')]).toEqual([null, null]);
});

test('says the strongest ridge wind, the time and the progress', () => {
  expect(driftRidgeLine(SUMMARY, 'en')).toBe('Ridge wind max 54 km/h (15 m/s) · Mon 03:00');
  expect(driftRidgeLine({ ...SUMMARY, ridgeMaxTime: null }, 'zh-Hant')).toBe('稜線風 最大 54 km/h（15 m/s）');
  expect(driftRidgeLine({ ...SUMMARY, ridgeMaxKmh: null }, 'en')).toBeNull();
  expect([driftTimeLabel('2025-01-13T09:00', 'ja'), driftTimeLabel('soon', 'en')]).toEqual(['月 09:00', '']);
  expect([1, 0.999, 0.5, -0.2].map((progress) => driftComputingLine(progress, 'en'))).toEqual([
    'Computing terrain 99%',
    'Computing terrain 99%',
    'Computing terrain 50%',
    'Computing terrain 0%',
  ]);
});
