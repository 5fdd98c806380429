import { AREAS, type Area } from '@/core/areas/areas';
import { haversineM } from '@/core/geo';
import type { FinishedRecording } from '@/recording/finishedRecording';
import { newTrackId } from '@/recording/logbook/logbook';
import { computeStats } from '@/recording/track/trackStats';
import type { Track, TrackFix } from '@/recording/track/trackTypes';

/** A tour farther than this from every peak belongs to none. */
const NEAR_PEAK_M = 15_000;

/** The logbook's record of a finished recording; null when it has no fix. The same recording always gets the same id. */
export function tourOf({ fixes, startedAtMs, activity, endReason, timeline }: FinishedRecording): Track | null {
  const first = fixes[0];
  const last = fixes.at(-1);
  const middle = fixes[Math.floor(fixes.length / 2)];
  if (!first || !last || !middle) return null;
  const area = nearestArea(middle);
  return {
    id: newTrackId(startedAtMs),
    areaId: area?.id ?? null,
    areaName: area?.name ?? null,
    activity,
    startedAt: first.t,
    endedAt: last.t,
    fixes,
    stats: computeStats(fixes),
    ...(endReason !== 'manual' && { endReason }),
    ...(timeline.length > 1 && { timeline }),
  };
}

/** Only of the catalogue's own peaks. The one that is nearest in degrees decides, also when it turns out to be too far. */
function nearestArea({ lat, lon }: TrackFix): Area | null {
  const squaredDeg = ({ center }: Area) => (center[0] - lon) ** 2 + (center[1] - lat) ** 2;
  const nearest = AREAS.reduce((best, area) => (squaredDeg(area) < squaredDeg(best) ? area : best));
  const [areaLon, areaLat] = nearest.center;
  return haversineM(lat, lon, areaLat, areaLon) <= NEAR_PEAK_M ? nearest : null;
}
