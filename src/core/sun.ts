import { JST_OFFSET_H, julianDayNumber } from './calendar';
import { roundHalfUp } from './numbers';

const RAD = Math.PI / 180;
const J2000_JDN = 2_451_545;
const SIN_TILT = Math.sin(23.4397 * RAD);
const COS_TILT = Math.cos(23.4397 * RAD);

/** Every search through a day goes in steps of this length. */
export const SUN_STEP_MIN = 2;
const STEP_H = SUN_STEP_MIN / 60;
/** Keeps the last step of a search in spite of the rounding that repeated addition gathers. */
const STEP_TOLERANCE_H = 1e-9;

/** The altitude of the sun's centre at sunrise and sunset: half its disc and the refraction at the horizon. */
export const SUN_RISE_ALT_DEG = -0.833;

/** Decimal hours of the day. */
export type SunTimes = { sunriseH: number; sunsetH: number };

/** Days since 2000-01-01 12:00 UTC. */
export const daysFromJ2000 = (date: string, hour: number, offsetH = JST_OFFSET_H): number =>
  julianDayNumber(date) - J2000_JDN + (hour - offsetH - 12) / 24;

/** The sun in the sky, in radians, the azimuth clockwise from north; good to a quarter of a degree, a minute of its way. */
export function sunAltAz(lat: number, lon: number, days: number): { alt: number; az: number } {
  const anomaly = (357.5291 + 0.98560028 * days) * RAD;
  const centre = (1.9148 * Math.sin(anomaly) + 0.02 * Math.sin(2 * anomaly) + 0.0003 * Math.sin(3 * anomaly)) * RAD;
  const eclipticLon = anomaly + centre + (102.9372 + 180) * RAD;
  const declination = Math.asin(Math.sin(eclipticLon) * SIN_TILT);
  const ascension = Math.atan2(Math.sin(eclipticLon) * COS_TILT, Math.cos(eclipticLon));
  const hourAngle = (280.16 + 360.9856235 * days + lon) * RAD - ascension;
  const sinLat = Math.sin(lat * RAD);
  const cosLat = Math.cos(lat * RAD);
  return {
    alt: Math.asin(sinLat * Math.sin(declination) + cosLat * Math.cos(declination) * Math.cos(hourAngle)),
    az: Math.atan2(Math.sin(hourAngle), Math.cos(hourAngle) * sinLat - Math.tan(declination) * cosLat) + Math.PI,
  };
}

export type SolarPos = { altDeg: number; azDeg: number };

export function solarPos(lat: number, lon: number, date: string, hour: number, offsetH = JST_OFFSET_H): SolarPos {
  const { alt, az } = sunAltAz(lat, lon, daysFromJ2000(date, hour, offsetH));
  return { altDeg: alt / RAD, azDeg: (az / RAD) % 360 };
}

/** The hours from one to the other in steps of two minutes, both ends included. */
export function sunSteps(fromH: number, toH: number): number[] {
  const hours: number[] = [];
  for (let hour = fromH; hour <= toH + STEP_TOLERANCE_H; hour += STEP_H) hours.push(hour);
  return hours;
}

/** The first sunrise and the last sunset over a flat horizon; null on a day that lacks either. */
export function solarDaylight(lat: number, lon: number, date: string, offsetH = JST_OFFSET_H): SunTimes | null {
  if (!Number.isFinite(lat) || !Number.isFinite(lon) || date.length < 10) return null;
  const isUp = (hour: number) => solarPos(lat, lon, date, hour, offsetH).altDeg > SUN_RISE_ALT_DEG;
  let sunriseH: number | null = null;
  let sunsetH: number | null = null;
  let wasUp = isUp(0);
  for (const hour of sunSteps(0, 24).slice(1)) {
    const up = isUp(hour);
    if (up && !wasUp) sunriseH ??= crossingH(isUp, hour - STEP_H, hour);
    if (!up && wasUp) sunsetH = crossingH(isUp, hour - STEP_H, hour);
    wasUp = up;
  }
  return sunriseH === null || sunsetH === null || sunsetH <= sunriseH ? null : { sunriseH, sunsetH };
}

/** Where the sun crosses the horizon within a step, by halving it twenty times. */
function crossingH(isUp: (hour: number) => boolean, fromH: number, toH: number): number {
  const upAtStart = isUp(fromH);
  let [low, high] = [fromH, toH];
  for (let i = 0; i < 20; i++) {
    const middle = (low + high) / 2;
    if (isUp(middle) === upAtStart) low = middle;
    else high = middle;
  }
  return roundHalfUp((low + high) / 2, 2);
}
