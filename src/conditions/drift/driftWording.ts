import { clamp, finite, roundHalfUp } from '@/core/numbers';
import { sectorOf } from '@/core/rose';
import { type Lang, pickStr, sayIn } from '@/core/text/text';
import { weekday } from '@/core/text/weekday';
import {
  DRIFT_ASPECT_WORDS,
  DRIFT_COMPUTING,
  DRIFT_LITTLE_MOVED,
  DRIFT_LOADED_LABEL,
  DRIFT_RIDGE_MAX,
  DRIFT_WX_NONE,
  READING,
} from './copy';
import type { DriftSummary } from './driftSummary';

/** A neighbour of the heaviest aspect belongs to the loaded range from this part of its weight on. */
export const DRIFT_LOADED_SHARE = 0.75;

/** What snow and wind did, in two lines; the second may be empty. */
export type DriftReading = { line1: string; line2: string };

type Hours = { times: readonly string[]; nowIdx: number; lang: Lang };

export function driftReading(summary: DriftSummary, hours: Hours): DriftReading {
  const say = sayIn(hours.lang);
  if (summary.uptoIdx < 0 || hours.times.length === 0) return { line1: say(DRIFT_WX_NONE), line2: '' };
  const period = periodText(summary, hours);
  if (summary.noSnow) return { line1: say(READING.noSnow, period), line2: '' };
  const newSnow = say(READING.newSnow, period, Math.max(1, roundHalfUp(summary.newSnowCm)));
  if (summary.noTransport) return { line1: newSnow + say(READING.stop), line2: say(DRIFT_LITTLE_MOVED) };

  const { dominantFromDeg, windRangeKmh, loadedAspects8 } = summary;
  const windward = dominantFromDeg === null ? null : aspectWord(dominantFromDeg / 45, hours.lang);
  const lee = loadedAspectsPhrase(loadedAspects8, hours.lang);
  return {
    line1: say(
      READING.wind,
      newSnow,
      windward === null ? say(READING.variable) : say(READING.from, windward),
      windRangeKmh === null ? '' : say(READING.range, rangeText(windRangeKmh)),
    ),
    line2: (lee === null ? '' : say(READING.loaded, lee)) + say(READING.scoured, windward === null ? '' : say(READING.windward, windward)),
  };
}

function periodText({ fromIdx, uptoIdx }: DriftSummary, { times, nowIdx, lang }: Hours): string {
  const say = sayIn(lang);
  if (uptoIdx === nowIdx) return say(READING.lastHours, Math.max(1, nowIdx - fromIdx + 1));
  const between = say(READING.between, driftTimeLabel(times[fromIdx] ?? times[0]!, lang), driftTimeLabel(times[uptoIdx] ?? '', lang));
  return uptoIdx > nowIdx ? between + say(READING.forecast) : between;
}

/** In steps of five, and never below the first. */
function rangeText(range: readonly [number, number]): string {
  const [low, high] = range.map((kmh) => Math.max(5, roundHalfUp(kmh / 5) * 5)) as [number, number];
  return low >= high ? `${high} km/h` : `${low}–${high} km/h`;
}

/** The strongest wind over the ridge, and when. */
export function driftRidgeLine({ ridgeMaxKmh, ridgeMaxTime }: DriftSummary, lang: Lang): string | null {
  const kmh = finite(ridgeMaxKmh);
  if (kmh === null) return null;
  const say = sayIn(lang);
  const speed = say(READING.windSpeed, roundHalfUp(kmh), roundHalfUp(kmh / 3.6));
  return `${say(DRIFT_RIDGE_MAX)} ${speed}${ridgeMaxTime ? say(READING.at, driftTimeLabel(ridgeMaxTime, lang)) : ''}`;
}

/** The slopes that the wind has loaded; null without any. */
export function driftLoadedLine(
  summary: Pick<DriftSummary, 'noTransport' | 'loadedAspects8'> | null | undefined,
  lang: Lang,
): string | null {
  const phrase = summary && !summary.noTransport ? loadedAspectsPhrase(summary.loadedAspects8, lang) : null;
  const say = sayIn(lang);
  return phrase && say(READING.labelled, say(DRIFT_LOADED_LABEL), phrase);
}

export function loadedAspectsPhrase(weights: readonly number[], lang: Lang): string | null {
  const range = loadedAspectRange(weights);
  if (!range) return null;
  const [first, last] = range.map((sector) => aspectWord(sector, lang)) as [string, string];
  return first === last ? first : sayIn(lang)(READING.aspects, first, last);
}

/** The heaviest aspect with those of its neighbours that carry nearly as much: the first and the last sector clockwise. */
export function loadedAspectRange(weights: readonly number[]): [number, number] | null {
  const most = Math.max(...weights);
  if (weights.length !== 8 || !(most > 0)) return null;
  const heaviest = weights.indexOf(most);
  const [before, after] = [(heaviest + 7) % 8, (heaviest + 1) % 8];
  const isLoaded = (sector: number) => weights[sector]! >= DRIFT_LOADED_SHARE * most;
  return [isLoaded(before) ? before : heaviest, isLoaded(after) ? after : heaviest];
}

export const aspectWord = (sector: number, lang: Lang): string => pickStr(DRIFT_ASPECT_WORDS[sectorOf(sector * 45)]!, lang);

export const driftWeekday = weekday;

/** As in "Mon 09:00". */
export const driftTimeLabel = (time: string, lang: Lang): string => `${weekday(time, lang)} ${time.slice(11, 16)}`.trim();

export const driftComputingLine = (progress: number, lang: Lang): string =>
  `${pickStr(DRIFT_COMPUTING, lang)} ${clamp(Math.floor(progress * 100), 0, 99)}%`;
