import { haversine } from '@/core/geo';
import { roundHalfUp } from '@/core/numbers';
import type { TrackFix } from './trackTypes';

const ASCENT_INTERVAL_M = 100;
const DISTANCE_INTERVAL_M = 1000;
/** Below this rate an estimate of the time left says nothing. */
const MIN_RATE_M_PER_H = 1;

export type ClimbFix = Pick<TrackFix, 'lat' | 'lon' | 'ele' | 't'>;

export type ClimbAccum = {
  /** Null until a fix brings an elevation. */
  startEle: number | null;
  startT: number;
  lastLat: number;
  lastLon: number;
  lastEle: number | null;
  distM: number;
  /** Every rise from one fix to the next, without smoothing. */
  ascentM: number;
  /** Both sums when the last line was spoken. */
  saidAscent: number;
  saidDist: number;
};

export type AnnounceOptions = {
  vIntervalM?: number;
  dIntervalM?: number;
  /** Absent or 0 when the summit's height is not known. */
  summitM?: number;
  lang: string;
};

export const initAccum = ({ lat, lon, ele, t }: ClimbFix): ClimbAccum => ({
  startEle: ele ?? null,
  startT: t,
  lastLat: lat,
  lastLon: lon,
  lastEle: ele ?? null,
  distM: 0,
  ascentM: 0,
  saidAscent: 0,
  saidDist: 0,
});

/** The line to speak at this fix, if one is due, and the accumulator for the next fix. */
export function announce(accum: ClimbAccum, fix: ClimbFix, options: AnnounceOptions): { line: string | null; accum: ClimbAccum } {
  const { vIntervalM = ASCENT_INTERVAL_M, dIntervalM = DISTANCE_INTERVAL_M } = options;
  const ele = fix.ele ?? accum.lastEle;
  const next: ClimbAccum = {
    ...accum,
    startEle: accum.startEle ?? ele,
    lastLat: fix.lat,
    lastLon: fix.lon,
    lastEle: ele,
    distM: accum.distM + haversine({ lat: accum.lastLat, lon: accum.lastLon }, fix),
    ascentM: accum.ascentM + (ele === null ? 0 : Math.max(0, ele - (accum.lastEle ?? ele))),
  };
  const due = next.ascentM - next.saidAscent >= vIntervalM || next.distM - next.saidDist >= dIntervalM;
  if (!due) return { line: null, accum: next };
  next.saidAscent = next.ascentM;
  next.saidDist = next.distM;
  return { line: spokenLine(next, fix.t, options), accum: next };
}

function spokenLine({ ascentM, distM, startT, lastEle }: ClimbAccum, t: number, { summitM, lang }: AnnounceOptions): string {
  const climbed = roundHalfUp(ascentM);
  const km = (distM / 1000).toFixed(1);
  const hours = Math.max(1 / 60, (t - startT) / 3_600_000);
  const rate = ascentM / hours;
  const left = summitM && lastEle !== null && summitM > lastEle ? roundHalfUp(summitM - lastEle) : null;
  const minutes = left !== null && rate > MIN_RATE_M_PER_H ? roundHalfUp((left / rate) * 60) : null;

  if (lang === 'ja') {
    const summit = left === null ? '' : `山頂まで標高差${left}メートル${minutes === null ? '' : `、約${minutes}分`}。`;
    return `${climbed}メートル登りました。${km}キロ。${summit}`;
  }
  if (lang.startsWith('zh')) {
    const summit = left === null ? '' : `距山頂高差${left}公尺${minutes === null ? '' : `,約${minutes}分鐘`}。`;
    return `已爬升${climbed}公尺,${km}公里。${summit}`;
  }
  const summit = left === null ? '' : ` ${left} vertical metres to the top${minutes === null ? '' : `, about ${minutes} minutes`}.`;
  return `Climbed ${climbed} metres, ${km} kilometres.${summit}`;
}
