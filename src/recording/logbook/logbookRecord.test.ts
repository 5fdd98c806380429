import { describe, expect, it } from 'vitest';
import { CLIMB, walk } from '@/recording/track/trackFixture';
import { computeStats } from '@/recording/track/trackStats';
import { isWholeStoredTrack, readStoredTrack } from './logbookRecord';

const fixes = walk([{ ...CLIMB, seconds: 300 }]);
const stats = computeStats(fixes);
const RECORD = { id: 'trk-a', areaId: 'yotei', areaName: '羊蹄山', activity: 'ski-tour', startedAt: 1, endedAt: 2, fixes, stats };

const read = (changes: object) => readStoredTrack('trk-a', { ...RECORD, ...changes });

it('gives a sound record back as it was', () => {
  const timeline = [
    { ts: 1, kind: 'anchor_set', detail: 'median', lat: 43, lon: 142 },
    { ts: 2, kind: 'auto_end', detail: 'vehicle', trimAt: 2, undone: true },
  ];
  const record = { ...RECORD, endReason: 'auto_vehicle', timeline };
  expect(readStoredTrack('trk-a', structuredClone(record))).toEqual(record);
  expect(isWholeStoredTrack(record)).toBe(true);
});

it.each([
  ['an unknown activity', { activity: 'ski' }, { activity: undefined }],
  ['a peak that is no text', { areaId: 5, areaName: {} }, { areaId: null, areaName: null }],
  ['times that are no numbers', { startedAt: '1', endedAt: null }, { startedAt: 0, endedAt: 0 }],
  ['an unknown end', { endReason: 'crashed' }, { endReason: undefined }],
  ['a timeline of unknown events', { timeline: [{ ts: 1, kind: 'lunch' }, null, { kind: 'undo' }] }, { timeline: undefined }],
  ['half a place', { timeline: [{ ts: 1, kind: 'anchor_set', lat: 43, undone: 1 }] }, { timeline: [{ ts: 1, kind: 'anchor_set' }] }],
  [
    'figures that are no numbers',
    { stats: { distanceM: 'far', topEle: null } },
    { stats: { distanceM: 0, vertM: 0, avgSpeedKmh: 0, durationS: 0, runCount: 0, topEle: null, bottomEle: null } },
  ],
])('repairs %s', (_, changes, repaired) => {
  expect(read(changes)).toEqual({ ...RECORD, ...repaired });
  expect(isWholeStoredTrack({ ...RECORD, ...changes })).toBe(true);
});

describe('fixes', () => {
  it('keep only what is a fix', () => {
    const lat = 43;
    const kept = read({
      fixes: [
        { lat: 91, lon: 142, t: 1 },
        { lat, lon: null, t: 1 },
        [lat, 142, 1],
        { lat, lon: -180, t: 1, speed: null, ele: 'high', accuracy: 4, segmentStart: 1, colour: 'red' },
        { lat, lon: 142, t: 2, speed: '3', ele: 700 },
      ],
    });
    expect(kept?.fixes).toEqual([
      { lat, lon: -180, t: 1, speed: null, accuracy: 4 },
      { lat, lon: 142, t: 2, ele: 700 },
    ]);
  });

  it('make a record unfit for rewriting when one would be lost', () => {
    expect(isWholeStoredTrack({ ...RECORD, fixes: [...fixes, { lat: 91, lon: 142, t: 1 }] })).toBe(false);
  });

  it('decide the figures of a track with a break, not of one without', () => {
    const wrong = { ...stats, distanceM: 1 };
    expect(read({ stats: wrong })?.stats.distanceM).toBe(1);
    const broken = [...fixes, { ...fixes.at(-1)!, t: fixes.at(-1)!.t + 120_001 }];
    expect(read({ stats: wrong, fixes: broken })?.stats).toEqual(computeStats(broken));
  });
});

it.each([null, [], 'text', { ...RECORD, stats: undefined }, { ...RECORD, stats: [] }, { ...RECORD, fixes: {} }])(
  'cannot use %j',
  (record) => {
    expect(readStoredTrack('trk-a', record)).toBeNull();
    expect(isWholeStoredTrack(record)).toBe(false);
  },
);
