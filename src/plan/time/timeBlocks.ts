import { PT_WINDOW_HOURS, PT_WINDOW_NO_HOURS, ptDaylight, ptPaceNone, ptPaceOwn, ptTime } from '@/plan/planNotes';
import { type PlanPace, planCell, type TourPlan } from '@/plan/tourPlan';
import type { TourPlanInput } from '@/plan/tourPlanInput';
import { daylightBudget, daylightMargin } from './daylight';
import { munterTime, PACE_MIN_TOURS, PLAN_PACE, type TimeEstimate } from './pace';
import { planWindow } from './tourWindow';

/** How long the tour takes, at whose pace, and how that fits into the day. */
export function timeBlocks(input: TourPlanInput): Pick<TourPlan, 'time' | 'pace' | 'daylight' | 'window'> {
  const { paceRead, useMyPace, daylight, daylightOrigin, startH, hours } = input;
  const personal = paceRead?.pace ?? null;
  const own = useMyPace ? personal : null;
  const rateUp = own?.rateUp ?? PLAN_PACE.rateUp;
  const estimate = estimateAt(rateUp, input);
  const budget = daylightBudget(daylight, estimate);
  const window = planWindow(startH, estimate, daylight, hours);

  // The pace that was not chosen.
  const altRateUp = own ? PLAN_PACE.rateUp : (personal?.rateUp ?? null);
  const altEstimate = altRateUp === null ? null : estimateAt(altRateUp, input);
  const altWindow = planWindow(startH, altEstimate, daylight, []);
  const marginH = daylightMargin(budget, window)?.hours ?? null;
  const altMarginH = daylightMargin(daylightBudget(daylight, altEstimate), altWindow)?.hours ?? null;
  const pace: PlanPace = {
    basis: own ? 'yours' : 'textbook',
    rateUp,
    textbookRateUp: PLAN_PACE.rateUp,
    personal,
    qualified: paceRead?.qualified ?? 0,
    tooSmall: paceRead?.tooSmall ?? 0,
    implausible: paceRead?.implausible ?? 0,
    needed: paceRead?.needed ?? PACE_MIN_TOURS,
    altRateUp,
    altTotalH: altEstimate?.totalH ?? null,
    altMarginH,
    marginConflict: marginH !== null && altMarginH !== null && marginH >= 0 !== altMarginH >= 0,
  };

  return {
    time:
      estimate &&
      planCell(
        'estimate',
        own ? `your own tours (median of ${own.n})` : 'Munter method',
        estimate,
        ptTime(rateUp, PLAN_PACE.rateDown, PLAN_PACE.restFrac * 100, own !== null),
      ),
    pace: planCell(
      'estimate',
      own ? `your recorded tours (median of ${own.n})` : 'Munter method (industry standard)',
      pace,
      personal ? ptPaceOwn(personal.rateUp, personal.slowest) : ptPaceNone(pace.qualified, pace.needed),
    ),
    daylight:
      budget &&
      planCell(
        'estimate',
        `astronomical (${daylightOrigin === 'device' ? 'computed on this device' : 'Open-Meteo'} · Asia/Tokyo)`,
        budget,
        ptDaylight(daylightOrigin === 'device', own !== null),
      ),
    window:
      window &&
      planCell('estimate', 'your departure + the Munter estimate', window, window.hours.length > 0 ? PT_WINDOW_HOURS : PT_WINDOW_NO_HOURS),
  };
}

/** Null for a route whose length or climb is not known. */
const estimateAt = (rateUp: number, { route }: TourPlanInput): TimeEstimate | null =>
  route?.trust.ok && route.lengthM > 0 ? munterTime(route.lengthM, route.verticalM, rateUp) : null;
