import type { TrackStats } from '@/recording/track/trackTypes';

const VALUES = {
  ascent: ({ ascentM }: TrackStats) => ascentM ?? 0,
  descent: ({ vertM }: TrackStats) => vertM,
  distance: ({ distanceM }: TrackStats) => distanceM,
  duration: ({ durationS }: TrackStats) => durationS,
};

export type PersonalRecord = keyof typeof VALUES;

const RECORDS = Object.keys(VALUES) as PersonalRecord[];

/** A best is only beaten by more than the receiver's noise. */
const CLEARLY_ABOVE = 1.02;

/** The best of all tours in each discipline, 0 before the first tour. */
export function computePRs(tours: readonly { stats: TrackStats }[]): Record<PersonalRecord, number> {
  const bestOf = (record: PersonalRecord) => tours.reduce((best, { stats }) => Math.max(best, VALUES[record](stats)), 0);
  return { ascent: bestOf('ascent'), descent: bestOf('descent'), distance: bestOf('distance'), duration: bestOf('duration') };
}

/** What a new tour beats of the bests before it. A first tour beats nothing. */
export const beatenPRs = (bests: Readonly<Record<PersonalRecord, number>>, stats: TrackStats): PersonalRecord[] =>
  RECORDS.filter((record) => bests[record] > 0 && VALUES[record](stats) > bests[record] * CLEARLY_ABOVE);
