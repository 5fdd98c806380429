import { describe, expect, it } from 'vitest';
import { TRACK_GAP_MS } from '@/recording/track/trackSegments';
import { communityTrace, type PublicTrackPoint, simplifyPublicTrack } from './publicTrack';

const SECOND = 1000;

/** A track with so many seconds between its points. */
function track(...pausesS: number[]): PublicTrackPoint[] {
  let t = 0;
  return [0, ...pausesS].map((pauseS, i) => {
    t += pauseS * SECOND;
    return { lat: 43 + i * 1e-5, lon: 142, t };
  });
}
const steps = (count: number, seconds: number) => Array.from({ length: count }, () => seconds);
const gaps = (points: readonly PublicTrackPoint[]) => points.slice(1).filter((point, i) => point.t - points[i]!.t > TRACK_GAP_MS).length;

describe('a thinned track', () => {
  it('has as many points as the service takes, evenly spread, from the first to the last', () => {
    const whole = track(...steps(9999, 3));
    expect(simplifyPublicTrack(whole)).toEqual(whole);
    const long = track(...steps(10_000, 3));
    const thinned = simplifyPublicTrack(long);
    expect(thinned).toHaveLength(10_000);
    expect([thinned[0], thinned.at(-1)]).toEqual([long[0], long.at(-1)]);
    expect(simplifyPublicTrack(track(...steps(9, 3)), 6).map(({ t }) => t / SECOND)).toEqual([0, 3, 9, 15, 21, 27]);
  });

  it('keeps both ends of every break', () => {
    const long = track(...Array.from({ length: 10 }, () => [...steps(50, 3), 121]).flat(), ...steps(50, 3));
    long[20]!.segmentStart = true;
    const thinned = simplifyPublicTrack(long, 60);
    expect(thinned).toHaveLength(60);
    expect(gaps(thinned)).toBe(10);
    for (const i of [19, 20, 50, 51]) expect(thinned).toContainEqual(long[i]);
  });

  it('makes no break of a rest, when the phone gave a position every other minute', () => {
    const long = track(...steps(5000, 3), ...steps(60, 110), ...steps(5000, 3), 120);
    expect(gaps(simplifyPublicTrack(long, 1000))).toBe(0);
  });

  it('cannot have more breaks than points', () => {
    expect(() => simplifyPublicTrack(track(...steps(20, 121)), 10)).toThrow('too_many_segments');
    for (const limit of [1, 2.5]) expect(() => simplifyPublicTrack([], limit)).toThrow('point_limit');
  });
});

it('draws a track north up in its true shape, with a line a piece', () => {
  const at = (lat: number, lon: number, t = 0) => ({ lat, lon, t });
  expect(communityTrace([at(0, 0), at(1, 0), at(1, 1)], 120, 100, 10)).toEqual(['20.003,90.000 20.003,10.000 99.997,10.000']);
  expect(communityTrace([at(43, 142), at(43, 142), at(43, 142, 120_001)])).toEqual(['150.000,100.000 150.000,100.000', '150.000,100.000']);
  expect(communityTrace([at(43, 142)])).toEqual([]);
});
