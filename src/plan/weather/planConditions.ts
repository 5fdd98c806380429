import { validWeatherFetchedAt } from '@/conditions/fetchStamps';
import type { CurrentWeather, DailyWeather, LevelReading } from '@/conditions/weather';
import type { ModelAgreement, ModelEnsemble } from '@/conditions/weatherModels';
import { loadedAspectDeg } from '@/conditions/wind';
import { finite } from '@/core/numbers';
import { type ConditionCells, type PlanCell, type PlanConditions, planCell } from '@/plan/tourPlan';
import type { TourPlanInput } from '@/plan/tourPlanInput';

const BLENDED = 'Open-Meteo (blended)';
const MODELS = 'agreement across ECMWF · GFS · ICON · JMA';
const NOT_AHEAD = 'not available for a future day';
const LEE_HINT = 'lee aspect hint — never asserts the rose';

export function planConditions({
  isFuture,
  wxDay,
  wxToday,
  levels,
  ensemble,
  hoursFetchedAt,
}: Pick<TourPlanInput, 'isFuture' | 'wxDay' | 'wxToday' | 'levels' | 'ensemble' | 'hoursFetchedAt'>): PlanConditions {
  const cells = isFuture ? cellsAhead(wxDay, ensemble) : cellsNow(wxToday, levels, ensemble);
  const hasModels = ensemble !== null && [ensemble.newSnow, ensemble.tMax, ensemble.windMax].some(({ n }) => n > 0);
  return {
    scope: isFuture ? 'day' : 'today',
    retrievalVersion: 1,
    fetchedAt: validWeatherFetchedAt(isFuture ? wxDay?.fetchedAt : wxToday?.fetchedAt),
    hoursFetchedAt: validWeatherFetchedAt(hoursFetchedAt),
    ...(hasModels && {
      modelFetchedAt: validWeatherFetchedAt(ensemble.fetchedAt),
      modelFetchedAts: ensemble.fetchedAts.map(validWeatherFetchedAt),
    }),
    ...cells,
    unavailable: noForecastIn(cells),
  };
}

const figure = (value: unknown, note?: string): PlanCell<number | null> => planCell('model', BLENDED, finite(value), note);

/** A figure that the models were asked about one by one. */
const figureOfModels = (ensemble: ModelEnsemble, agreement: ModelAgreement, value: unknown, note: string): PlanCell<number | null> => ({
  ...planCell('model', `Open-Meteo (${ensemble.newSnow.n} models)`, finite(value), note),
  agreement,
});

function cellsAhead(day: DailyWeather | null, ensemble: ModelEnsemble | null): ConditionCells {
  return {
    tempC: figure(null, 'future day — see max/min'),
    tMaxC: ensemble ? figureOfModels(ensemble, ensemble.tMax, day?.tMaxC, MODELS) : figure(day?.tMaxC),
    tMinC: figure(day?.tMinC),
    newSnowCm: ensemble ? figureOfModels(ensemble, ensemble.newSnow, day?.newSnowCm, MODELS) : figure(day?.newSnowCm, 'daily snowfall sum'),
    fallen24Cm: figure(null, NOT_AHEAD),
    depthCm: figure(null, NOT_AHEAD),
    windKmh: ensemble ? figureOfModels(ensemble, ensemble.windMax, day?.windMaxKmh, MODELS) : figure(day?.windMaxKmh, 'daily max'),
    windFromDeg: figure(day?.windFromDeg, 'dominant'),
    gustKmh: figure(day?.gustMaxKmh, 'daily max'),
    precipMm: figure(day?.precipMm, 'daily total — water, not depth of snow'),
    freezingLevelM: figure(null, NOT_AHEAD),
    drynessIdx: figure(null, NOT_AHEAD),
    altitudeBands: planCell('model', BLENDED, [], NOT_AHEAD),
    windLoadedAspectDeg: figure(loadedAspectDeg(day?.windFromDeg), LEE_HINT),
  };
}

/** The models' daily temperature says nothing about the air now, so it takes no part here. */
function cellsNow(now: CurrentWeather | null, levels: readonly LevelReading[], ensemble: ModelEnsemble | null): ConditionCells {
  const fetchedAt = validWeatherFetchedAt(now?.fetchedAt);
  return {
    tempC: figure(now?.tempC, fetchedAt ? `fetched ${fetchedAt}` : undefined),
    tMaxC: figure(null),
    tMinC: figure(null),
    newSnowCm: ensemble
      ? figureOfModels(ensemble, ensemble.newSnow, now?.newSnow24Cm, `next 24 h · ${MODELS}`)
      : figure(now?.newSnow24Cm, 'next 24 h'),
    fallen24Cm: figure(now?.fallen24Cm, 'fell in the past 24 h'),
    depthCm: figure(now?.snowDepthCm),
    windKmh: ensemble ? figureOfModels(ensemble, ensemble.windMax, now?.windKmh, `now · daily max ${MODELS}`) : figure(now?.windKmh),
    windFromDeg: figure(now?.windFromDeg),
    gustKmh: figure(now?.gustKmh),
    precipMm: figure(null, 'not carried by the current-conditions snapshot'),
    freezingLevelM: figure(now?.freezingLevelM),
    drynessIdx: figure(now?.drynessIdx, 'dryness index (SLR model)'),
    altitudeBands: planCell('model', BLENDED, levels, 'temp + wind by elevation'),
    windLoadedAspectDeg: figure(loadedAspectDeg(now?.windFromDeg), LEE_HINT),
  };
}

const FIGURES = [
  'tempC',
  'tMaxC',
  'tMinC',
  'newSnowCm',
  'fallen24Cm',
  'depthCm',
  'windKmh',
  'windFromDeg',
  'gustKmh',
  'precipMm',
  'freezingLevelM',
  'drynessIdx',
] as const satisfies (keyof ConditionCells)[];

/** Whether there is no forecast at all: neither a figure nor an opinion of the models. */
export const noForecastIn = (cells: ConditionCells): boolean =>
  cells.altitudeBands.value.length === 0 && FIGURES.every((name) => cells[name].value === null && !cells[name].agreement);
