import { fmtClock } from '@/core/calendar';
import { noteText } from '@/plan/planNotes';
import { hourOfDay, type TourWindow } from '@/plan/time/tourWindow';
import type { PlanPace, TourPlan } from '@/plan/tourPlan';
import { clockSpan, listed } from './lines';

export function timeFact({ time }: TourPlan): string | null {
  if (!time) return null;
  const { totalH, ascentH, descentH } = time.value;
  return `~${totalH}h round trip (↑${ascentH}h / ↓${descentH}h; ${noteText(time.note, 'en') ?? 'Munter'})`;
}

export function paceFact(pace: PlanPace): string {
  const { basis, rateUp, textbookRateUp, personal, qualified, needed, altRateUp, altTotalH, altMarginH, marginConflict } = pace;
  const ownRate =
    basis === 'yours' && personal
      ? [
          `the hours in this plan were computed at the USER'S OWN measured climbing rate ${rateUp} Munter units/h — the MEDIAN of ${personal.n} of their recorded tours; their slowest qualifying recorded day was ${personal.slowest} Munter units/h`,
          `the textbook rate is ${textbookRateUp}`,
        ]
      : [
          `the hours in this plan were computed at the TEXTBOOK Munter climbing rate ${textbookRateUp} units/h — an industry assumption, not this user's measured pace`,
          personal
            ? `their own measured median is ${personal.rateUp} Munter units/h (from ${personal.n} tours), their slowest qualifying recorded day was ${personal.slowest} Munter units/h, and the median is NOT being used`
            : `no personal rate exists yet: ${qualified} of their recorded tours qualify, ${needed} are needed`,
        ];
  const otherRate =
    marginConflict && altMarginH !== null
      ? `THE TWO PACES DISAGREE ABOUT THE DAYLIGHT: at the other rate (${altRateUp}) the same day gives a margin of ${altMarginH}h — state that the two paces give different answers about the light and hand the choice back; never pick one`
      : altTotalH !== null && `at the other rate (${altRateUp}) the same route estimates ~${altTotalH}h`;
  return listed([
    ...ownRate,
    otherRate,
    'neither rate knows how deep the trail-breaking will be, how heavy the pack is, or who the party is',
  ]);
}

export function daylightFact({ daylight, window }: TourPlan): string {
  if (!daylight) return 'no sunrise/sunset resolved for this date — the daylight window is unknown';
  const { sunriseH, sunsetH, daylightH, tourH, marginH, latestStartH } = daylight.value;
  const margin =
    tourH === null || marginH === null
      ? 'no route time estimate to subtract from it'
      : marginH >= 0
        ? `the ~${tourH}h estimate leaves ${marginH}h unaccounted for inside that window`
        : `the ~${tourH}h estimate exceeds that window by ${-marginH}h`;
  return listed([
    `daylight ${clockSpan(sunriseH, sunsetH)} (${daylightH}h, flat-horizon: valleys darken earlier, ridges later)`,
    // Where there is a departure, the tour window has its margin.
    !window && margin,
    latestStartH !== null && latestStartH >= 0 && `working back from sunset, a ${fmtClock(latestStartH)} departure leaves zero margin`,
  ]);
}

export function windowFact(window: TourWindow | null): string | null {
  if (!window) return null;
  const { startH, tourH, nextDay, vsSunsetH, hours, inCloudH, maxWindKmh, snowCm } = window;
  const back = `${fmtClock(hourOfDay(window.endH))}${nextDay ? ' the next day' : ''}`;
  const during = `forecast during those ${hours.length} hours:`;
  return listed([
    `the user's chosen departure ${fmtClock(startH)} puts the ~${tourH}h estimate back at ${back}`,
    vsSunsetH !== null && (vsSunsetH > 0 ? `${vsSunsetH}h after sunset` : `${Math.abs(vsSunsetH)}h before sunset`),
    ...(hours.length > 0
      ? [
          inCloudH === null
            ? `${during} summit-cloud coverage is incomplete; cloud duration is unknown`
            : `${during} the model puts the summit in cloud for ${inCloudH} of them`,
          maxWindKmh !== null && `peak wind ${maxWindKmh}km/h inside the window`,
          snowCm !== null && snowCm > 0 && `${snowCm}cm of snow modelled to fall inside the window`,
        ]
      : []),
  ]);
}
