import { expect, it } from 'vitest';
import { beatenPRs, computePRs } from '@/record/tour/personalRecords';
import type { TrackStats } from '@/recording/track/trackTypes';
import { aggregateSeason } from './season';

const stats = (figures: Partial<TrackStats>): TrackStats => ({
  distanceM: 0,
  vertM: 0,
  avgSpeedKmh: 0,
  durationS: 0,
  runCount: 0,
  topEle: null,
  bottomEle: null,
  ...figures,
});

const outing = (start: [month: number, day: number, hour: number], areaName: string | null, vertM: number) => ({
  startedAt: new Date(2026, start[0] - 1, start[1], start[2]).getTime(),
  areaName,
  stats: stats({ vertM, distanceM: 4000, runCount: 2 }),
});

it('sums up the logbook in the order of the days', () => {
  const tours = [
    outing([2, 1, 9], 'Asahidake', 900),
    outing([1, 5, 15], null, 1200),
    outing([1, 5, 8], 'Yotei', 1200),
    { ...outing([1, 1, 1], 'Yotei', 300), startedAt: 0 },
  ];
  expect(aggregateSeason(tours)).toEqual({
    outings: 4,
    totalVertM: 3600,
    // Two tours on one day, and one whose start is not known.
    daysOut: 2,
    totalDistKm: 16,
    totalRuns: 8,
    vertTrend: [300, 1200, 1200, 900],
    areaNames: ['Yotei', 'Asahidake'],
    biggest: { vertM: 1200, areaName: 'Yotei', startedAt: tours[2]!.startedAt },
  });
  expect(aggregateSeason([])).toMatchObject({ outings: 0, daysOut: 0, vertTrend: [], biggest: null });
});

it('counts a best as beaten when a tour is clearly above it', () => {
  const bests = computePRs([
    { stats: stats({ ascentM: 1000, vertM: 500, distanceM: 9000 }) },
    { stats: stats({ vertM: 1100, distanceM: 8000 }) },
  ]);
  expect(bests).toEqual({ ascent: 1000, descent: 1100, distance: 9000, duration: 0 });
  expect(beatenPRs(bests, stats({ ascentM: 1021, vertM: 1122, distanceM: 20_000, durationS: 9000 }))).toEqual(['ascent', 'distance']);
  expect(beatenPRs(computePRs([]), stats({ ascentM: 1000 }))).toEqual([]);
});
