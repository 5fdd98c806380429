import type { Track, TrackStats } from '@/recording/track/trackTypes';

/** Metres of descent that fill the ring. */
export const SEASON_VERT_GOAL_M = 30_000;

type Outing = Pick<Track, 'startedAt' | 'areaName' | 'stats'>;

export type SeasonSummary = {
  outings: number;
  /** Metres of descent. */
  totalVertM: number;
  /** Days on the phone's calendar on which a tour began. */
  daysOut: number;
  totalDistKm: number;
  totalRuns: number;
  /** The descent of each tour, and the areas, in the order of their start. */
  vertTrend: number[];
  areaNames: string[];
  /** The tour with the largest descent, the earlier one of equals. */
  biggest: { vertM: number; areaName: string | null; startedAt: number } | null;
};

/** Sums up all tours of the logbook, whatever their date. */
export function aggregateSeason(tours: readonly Outing[]): SeasonSummary {
  const outings = [...tours].sort((a, b) => a.startedAt - b.startedAt);
  const total = (figure: keyof Pick<TrackStats, 'vertM' | 'distanceM' | 'runCount'>) =>
    outings.reduce((sum, { stats }) => sum + stats[figure], 0);
  const vertTrend = outings.map(({ stats }) => stats.vertM);
  const biggest = outings[vertTrend.indexOf(Math.max(...vertTrend))];
  return {
    outings: outings.length,
    totalVertM: total('vertM'),
    // Records without a start carry 0.
    daysOut: new Set(outings.flatMap(({ startedAt }) => (startedAt > 0 ? new Date(startedAt).toDateString() : []))).size,
    totalDistKm: total('distanceM') / 1000,
    totalRuns: total('runCount'),
    vertTrend,
    areaNames: [...new Set(outings.flatMap(({ areaName }) => areaName || []))],
    biggest: biggest ? { vertM: biggest.stats.vertM, areaName: biggest.areaName, startedAt: biggest.startedAt } : null,
  };
}
