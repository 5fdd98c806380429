import { describe, expect, it } from 'vitest';
import { drifted } from '../../../sandbox/drift';
import { CLIMB, METRES_A_DEGREE, REST, RUN, WALK_START_MS, walk } from './trackFixture';
import { segmentTrack } from './trackPieces';
import { splitTrackSegments, trackLineCoordinates } from './trackSegments';
import { computeStats } from './trackStats';
import type { TrackFix } from './trackTypes';

const at = (t: number, more: Partial<TrackFix> = {}): TrackFix => ({ lat: 43, lon: 142, t, ...more });

it('says nothing about no fixes, and little about one', () => {
  const nothing = { distanceM: 0, vertM: 0, ascentM: 0, avgSpeedKmh: 0, durationS: 0, runCount: 0, topEle: null, bottomEle: null };
  expect(computeStats([])).toEqual(nothing);
  expect(segmentTrack([])).toEqual([]);
  expect(trackLineCoordinates([])).toEqual([]);
  expect(computeStats([at(5, { ele: 700 })])).toEqual({ ...nothing, topEle: 700, bottomEle: 700 });
});

it('measures a climb of 900 m, also when the first altitude was 40 m too low', () => {
  const climb = walk([{ ...CLIMB, seconds: 9000 }]);
  for (const ele of [500, 460]) {
    climb[0] = { ...climb[0]!, ele };
    const stats = computeStats(climb);
    expect(stats.ascentM).toBeCloseTo(893, 0);
    expect(stats.vertM).toBe(0);
    expect(stats.distanceM).toBeCloseTo(7200, 0);
    expect(stats.avgSpeedKmh).toBeCloseTo(2.88, 2);
  }
});

const drifting = (fixes: TrackFix[], drift = 1) =>
  fixes.map((fix): TrackFix => {
    const off = drifted({ latitude: 0, longitude: 0, altitude: 0 }, (fix.t - WALK_START_MS) / 1000);
    const [lat, lon, ele] = [fix.lat + drift * off.latitude, fix.lon + drift * off.longitude, fix.ele! + drift * off.altitude];
    return { ...fix, lat, lon, ele };
  });

it('measures the way and not the drift of the places', () => {
  expect(computeStats(drifting(walk([{ ...CLIMB, seconds: 12_000 }]))).distanceM / 9600).toBeCloseTo(1, 1);
  expect(computeStats(drifting(walk([{ ...REST, seconds: 3600 }]))).distanceM).toBeLessThan(600);
});

it.each([
  [12, 1],
  [20, 2],
])('measures short switchbacks with an accuracy of %i m, and a drift %i times the usual', (accuracy, drift) => {
  const LEG_M = 60;
  const track = walk([{ ...CLIMB, seconds: 12_000 }]).map((fix): TrackFix => {
    const wayM = (fix.lat - 43) * METRES_A_DEGREE;
    const northM = LEG_M * Math.abs(((wayM / LEG_M + 1) % 2) - 1);
    return { ...fix, accuracy, lat: 43 + northM / METRES_A_DEGREE, lon: 142 + (0.3 * wayM) / METRES_A_DEGREE };
  });
  expect(Math.abs(computeStats(drifting(track, drift)).distanceM / 9600 - 1)).toBeLessThan(0.1);
});

describe('segments', () => {
  it.each([
    ['120 s apart', at(120_000), 1],
    ['more than 120 s apart', at(120_001), 2],
    ['at the same time', at(0), 2],
    ['after a break', at(3000, { segmentStart: true }), 2],
  ])('two fixes %s', (_, second, count) => {
    expect(splitTrackSegments([at(0), second])).toHaveLength(count);
  });

  it('count nothing across a break', () => {
    const before = walk([{ ...CLIMB, seconds: 600 }]);
    const after = walk([{ ...CLIMB, seconds: 600 }]).map((fix) => ({
      ...fix,
      lat: fix.lat + 1,
      ele: fix.ele! + 800,
      t: fix.t + 3_600_000,
    }));
    const whole = computeStats([...before, ...after]);
    const half = computeStats(before);
    for (const figure of ['distanceM', 'durationS', 'ascentM'] as const) expect(whole[figure]).toBeCloseTo(2 * half[figure], 3);
    expect(whole.topEle).toBeCloseTo(1360, 3);
  });

  it('keep their ends when a line is thinned', () => {
    const long = Array.from({ length: 5000 }, (_, i) => at(i * 1000, { lon: i }));
    const [line] = trackLineCoordinates(long);
    expect(line).toHaveLength(1668);
    expect(line?.slice(0, 3).map(([lon]) => lon)).toEqual([0, 3, 6]);
    expect(line?.at(-1)).toEqual([4999, 43]);
    expect(trackLineCoordinates([at(0), at(1), at(900_000)])).toHaveLength(1);
  });
});

describe('pieces', () => {
  it('tell climbs, rests and runs apart', () => {
    const day = walk([
      { ...CLIMB, seconds: 1800 },
      { ...REST, seconds: 600 },
      { ...RUN, seconds: 240 },
    ]);
    expect(segmentTrack(day).map((piece) => piece.type)).toEqual(['pause', 'lift', 'pause', 'run']);
    expect(computeStats(day).runCount).toBe(1);
  });

  it('begin where the new movement was first seen, once it has held for 20 seconds', () => {
    const glide = Array.from({ length: 8 }, (_, i) => at(WALK_START_MS + i * 5000, { lat: 43 + i * 0.001 }));
    expect(segmentTrack(glide)).toEqual([
      { type: 'pause', from: 0, to: 1 },
      { type: 'run', from: 1, to: 7 },
    ]);
    expect(segmentTrack(glide.slice(0, 5))).toEqual([{ type: 'pause', from: 0, to: 4 }]);
  });

  it('index the whole list, also behind segments too short for pieces', () => {
    const behindTwo = [at(0), at(1000), ...walk([{ ...CLIMB, seconds: 60 }])];
    expect(segmentTrack(behindTwo)[0]?.from).toBe(2);
    expect(segmentTrack(behindTwo).at(-1)?.to).toBe(behindTwo.length - 1);
  });

  it('see no climb where only the first altitude is missing', () => {
    const flat = walk([{ ...REST, groundMs: 1, seconds: 300 }]);
    delete flat[0]!.ele;
    expect(segmentTrack(flat)).toEqual([{ type: 'pause', from: 0, to: 100 }]);
  });
});
