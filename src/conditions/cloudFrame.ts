import { clamp, roundHalfUp } from '@/core/numbers';
import type { CloudHour, CloudSector, RidgeWind } from './cloudHour';
import type { CloudForecast } from './clouds';

/** The forecast at a moment between two hours. */
export type CloudFrame = RidgeWind & {
  lowPct: number | null;
  midPct: number | null;
  highPct: number | null;
  lowBaseM: number | null;
  sectors: CloudSector[];
  /** How far the summit is in cloud, 0 to 1. */
  shroud: number | null;
  windFromDeg: number | null;
  windKmh: number | null;
  msmValid: boolean;
};

/** `hour` is a fractional index into the forecast's hours; beyond either end it reads the outermost one. */
export function cloudFrameAt({ hours }: CloudForecast, hour: number): CloudFrame {
  const indexAt = (value: number) => clamp(value, 0, hours.length - 1);
  const from = indexAt(Math.floor(hour));
  const a = hours[from]!;
  const b = hours[indexAt(from + 1)]!;
  const t = clamp(hour - from, 0, 1);
  const lowBaseM = blend(a.lowBaseM, b.lowBaseM, t);
  return {
    lowPct: blend(a.lowPct, b.lowPct, t),
    midPct: blend(a.midPct, b.midPct, t),
    highPct: blend(a.highPct, b.highPct, t),
    lowBaseM: lowBaseM === null ? null : roundHalfUp(lowBaseM),
    sectors: a.sectors.map((sector, k) => {
      const next = b.sectors[k]!;
      return {
        azDeg: sector.azDeg,
        lowPct: blend(sector.lowPct, next.lowPct, t),
        midPct: blend(sector.midPct, next.midPct, t),
        windKmh: blendHolding(sector.windKmh, next.windKmh, t),
        windFromDeg: lerpDeg(sector.windFromDeg, next.windFromDeg, t),
      };
    }),
    shroud: blend(shroudOf(a), shroudOf(b), t),
    windFromDeg: lerpDeg(a.windFromDeg, b.windFromDeg, t),
    windKmh: blendHolding(a.windKmh, b.windKmh, t),
    msmValid: a.msmValid && b.msmValid,
    ridgeWindKmh: blendHolding(a.ridgeWindKmh, b.ridgeWindKmh, t),
    ridgeWindFromDeg: lerpDeg(a.ridgeWindFromDeg, b.ridgeWindFromDeg, t),
    ridgeLevelHpa: a.ridgeLevelHpa ?? b.ridgeLevelHpa,
    ridgeHeightM: blendHolding(a.ridgeHeightM, b.ridgeHeightM, t),
  };
}

const shroudOf = ({ summitInCloud }: CloudHour): number | null => (summitInCloud === null ? null : Number(summitInCloud));

/** For cloud: between two hours it is known only when both are. */
function blend(a: number | null, b: number | null, t: number): number | null {
  if (t <= 0) return a;
  if (t >= 1) return b;
  return a === null || b === null ? null : a + (b - a) * t;
}

/** For wind: a known hour also speaks for its unknown neighbour. */
function blendHolding(a: number | null, b: number | null, t: number): number | null {
  return a === null || b === null ? (a ?? b) : a + (b - a) * t;
}

/** Between two directions the short way round; a known one speaks for the other. */
export function lerpDeg(a: number | null, b: number | null, t: number): number | null {
  if (a === null || b === null) return a ?? b;
  const [from, to] = [(a * Math.PI) / 180, (b * Math.PI) / 180];
  const x = Math.cos(from) + (Math.cos(to) - Math.cos(from)) * t;
  const y = Math.sin(from) + (Math.sin(to) - Math.sin(from)) * t;
  const deg = (Math.atan2(y, x) * 180) / Math.PI;
  return deg < 0 ? (deg + 360) % 360 : deg;
}
