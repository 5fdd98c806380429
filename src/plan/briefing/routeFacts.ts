import { compass8 } from '@/conditions/wind';
import { roundHalfUp } from '@/core/numbers';
import { ROSE_BANDS, type RoseGrid } from '@/core/rose';
import { trustFactLine } from '@/core/trust';
import { noteText } from '@/plan/planNotes';
import type { PlanSun, SlopeSun } from '@/plan/time/sunOnSlopes';
import type { TourPlan } from '@/plan/tourPlan';
import { roundClimbM, roundPushKm } from '@/terrain/reach/reach';
import type { RouteReach } from '@/terrain/reach/routeReach';
import { clockSpan, listed } from './lines';

const brokenLine = ({ terrainTrust }: TourPlan): string | null => terrainTrust && trustFactLine(terrainTrust.value);

export function routeFact(plan: TourPlan): string | null {
  if (!plan.route) return null;
  const { name, lengthM, verticalM, maxSlope, ates } = plan.route;
  return listed(
    [
      name.value,
      lengthM.value > 0 && `${(lengthM.value / 1000).toFixed(1)}km`,
      verticalM.value !== null && `+${roundHalfUp(verticalM.value)}m`,
      maxSlope.value !== null && `max ${roundHalfUp(maxSlope.value)}°`,
      ates.value && `ATES ${ates.value} (DEM estimate, not official)`,
      brokenLine(plan),
    ],
    ' · ',
  );
}

export function terrainFact(plan: TourPlan): string | null {
  if (brokenLine(plan)) {
    return "WITHHELD — the per-section slope bands come from the same broken DEM as the route figures above. Do not state, estimate or characterise this route's sections, steepness or terrain.";
  }
  const sections = plan.terrain.sections.value;
  if (sections.length === 0) return null;
  const hits = sections.filter(({ roseHit }) => roseHit).length;
  const steepest = sections.reduce((most, section) => (section.maxSlope > most.maxSlope ? section : most));
  return listed([
    `${sections.length} sections`,
    hits > 0 ? `${hits} steep (≥28°) inside a flagged rose cell` : plan.rose.value && 'none intersect a flagged rose cell',
    `steepest ${roundHalfUp(steepest.maxSlope)}° (${steepest.band})`,
  ]);
}

export function roseLine(rose: RoseGrid | null): string {
  if (!rose) return 'none set';
  const bands = ROSE_BANDS.map((band) => {
    const sectors = rose[band].flatMap((level, sector) => (level > 0 ? compass8(sector * 45) : null) ?? []);
    return sectors.length > 0 && `${band}: ${sectors.join()}`;
  });
  return listed(bands) || 'none flagged';
}

export function reachFact({ reach, bakedUnavailable, reachUnavailable }: TourPlan): string {
  if (!reach) {
    return bakedUnavailable || reachUnavailable
      ? 'the phone could not load and validate the return analysis — this does NOT mean no analysis exists; the user plans their own way back'
      : 'no baked return analysis for this peak — the user plans their own way back';
  }
  const { sampled, worstBucket, crossesWarnLine, unreachable, offGrid } = reach.value;
  if (sampled === 0) return 'a baked return analysis exists for this peak, but no route is selected';
  return listed([
    hardestPoint(reach.value),
    worstBucket &&
      `worst return bucket ${worstBucket} (blue = downhill nearly all the way, amber = real re-ascent or walking, red = beyond the amber thresholds or no modelled path)`,
    crossesWarnLine && 'the line crosses the modelled point-of-no-return',
    unreachable > 0 && `${unreachable} sampled point(s) have no modelled return at all`,
    offGrid > 0 && `${offGrid} point(s) fall outside the analysed grid and are NOT covered by this estimate`,
  ]);
}

function hardestPoint({ maxClimbM, maxPushM, maxSlopeDeg, origin, homeLabel, unreachable }: RouteReach): string {
  if (maxClimbM === null) return 'the model finds no return from this line — every sampled point sits past the point-of-no-return';
  const [about, exactly] = unreachable > 0 ? ['at least ', 'at least '] : ['~', ''];
  const figures = listed(
    [
      `${about}${roundClimbM(maxClimbM)}m of re-ascent (登り返し)`,
      maxPushM !== null && `${about}${roundPushKm(maxPushM)}km walked on flat/uphill ground`,
      maxSlopeDeg !== null && `steepest cell on the way ${exactly}${roundHalfUp(maxSlopeDeg)} degrees`,
    ],
    ', ',
  );
  const home = origin === 'user' ? "measured to the user's own start point" : 'best case over all trailheads';
  return `${figures} at the hardest point on this line, ${home} (${homeLabel}) — terrain geometry along one path home, not a statement about the party's legs`;
}

export function accessFact({ reach, logistics: { parking, parkingUnavailable } }: TourPlan): string {
  const places = parking.value.slice(0, 3).map(({ name, km }) => `${name || 'unnamed lot'} (${km}km from the peak)`);
  return listed([
    reach?.value.origin === 'baked' && reach.value.homeLabel && `baked trailheads: ${reach.value.homeLabel}`,
    parkingUnavailable
      ? 'the parking lookup did not answer — parking near this peak is UNKNOWN, which is not the same as none'
      : places.length > 0
        ? `nearest parking in OSM: ${places.join(', ')}`
        : 'no parking found in OSM near this peak',
    "map data only — nothing here reports today's road, gate or plowing",
  ]);
}

export function hazardsFact({ hazards }: TourPlan): string | null {
  if (hazards.value.length === 0) return null;
  const zones = hazards.value.map(({ name, note, asOf }) => `${listed([name, note], ' — ')} [Kelvaron confirmation: ${asOf || 'unknown'}]`);
  return listed([...zones, noteText(hazards.note, 'en')]);
}

export function sunLine(sun: PlanSun | null): string | null {
  if (!sun) return null;
  if (!sun.sunUp) return 'the sun does not rise at this coordinate on this date — there is no direct sun on any part of the line';
  const { dayFromH, dayToH, daylightGiven, maxAltDeg, slopes, omittedN } = sun;
  const origin = daylightGiven ? '' : ' (computed here, flat horizon)';
  return listed([
    `daylight ${clockSpan(dayFromH, dayToH)}${origin}, the sun's highest point of the day is ${maxAltDeg}° above the horizon`,
    ...slopes.map(slopeText),
    omittedN > 0 && `${omittedN} further section(s) of this route were not computed here`,
    "ALL OF THIS IS GEOMETRY, NOT SNOW: clear-sky sun angles against each slope's own plane, blind to cloud and to the shadow the ridge above throws. It does not say the snow will soften, stay cold, keep powder, or become safer or more dangerous, and it is never a reason to start earlier or be off a face by an hour",
  ]);
}

function slopeText({ i, aspectDeg, slopeDeg, band, spans, hoursInSun, inWindowH }: SlopeSun): string {
  const label = `section ${i + 1} (${listed([`${compass8(aspectDeg)}-facing`, `${roundHalfUp(slopeDeg)}°`, band], ', ')})`;
  if (spans.length === 0) {
    return `${label}: NO direct sun at all on this date — state that as geometry, never as "it stays cold" or "it holds powder"`;
  }
  const lit = spans.map(({ fromH, toH }) => clockSpan(fromH, toH)).join(' + ');
  const inWindow = inWindowH === null ? '' : `, of which ${inWindowH}h fall inside the chosen tour window`;
  return `${label}: sun on the slope ${lit} (${hoursInSun}h)${inWindow}`;
}
