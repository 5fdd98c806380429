import { clamp } from '@/core/numbers';
import { DIR_DEG, DRIFT_PARAMS, N_CLASS, N_DIR } from './driftParams';
import { clampDriftIdx, type DriftBudget, WINDS } from './snowBudget';

/** What snow and wind did on a peak between two hours, both included. */
export type DriftSummary = {
  fromIdx: number;
  uptoIdx: number;
  newSnowCm: number;
  /** The part of the new snow that the wind has moved. */
  transportedShare: number;
  dominantFromDeg: number | null;
  /** The winds that moved most of it. */
  windRangeKmh: [number, number] | null;
  ridgeMaxKmh: number | null;
  ridgeMaxTime: string | null;
  /** Where the moved snow is likely to lie: parts for the eight aspects from north clockwise. */
  loadedAspects8: number[];
  noSnow: boolean;
  noTransport: boolean;
};

const RAD = Math.PI / 180;

export function driftSummary(budget: DriftBudget, uptoIdx: number, fromIdx = 0): DriftSummary {
  const { n, nBands, cumSnow, cumMoved } = budget;
  const last = clampDriftIdx(budget, uptoIdx);
  const first = Number.isFinite(fromIdx) ? clamp(Math.floor(fromIdx), 0, n) : 0;
  const upto = last + 1;
  const base = Math.min(first, upto);
  const movedFrom = Array<number>(N_DIR).fill(0);
  let snow = 0;
  for (let b = 0; b < nBands; b++) {
    const end = b * (n + 1) + upto;
    const start = b * (n + 1) + base;
    snow += cumSnow[end]! - cumSnow[start]!;
    for (let wind = 0; wind < WINDS; wind++) {
      movedFrom[Math.floor(wind / N_CLASS)]! += cumMoved[end * WINDS + wind]! - cumMoved[start * WINDS + wind]!;
    }
  }
  const moved = movedFrom.reduce((sum, cm) => sum + cm, 0);
  const newSnowCm = snow / nBands;
  const transportedShare = snow > 1e-9 ? clamp(moved / snow, 0, 1) : 0;
  const noSnow = newSnowCm < DRIFT_PARAMS.noSnowCm;
  return {
    fromIdx: first,
    uptoIdx: last,
    newSnowCm,
    transportedShare,
    dominantFromDeg: dominantOf(movedFrom),
    windRangeKmh: windRangeOf(budget, first, last),
    ...ridgeMaxOf(budget, first, last),
    loadedAspects8: loadedAspectsOf(movedFrom),
    noSnow,
    noTransport: noSnow || transportedShare < DRIFT_PARAMS.noTransportShare,
  };
}

function dominantOf(movedFrom: readonly number[]): number | null {
  let east = 0;
  let north = 0;
  movedFrom.forEach((cm, direction) => {
    east += cm * Math.sin(direction * DIR_DEG * RAD);
    north += cm * Math.cos(direction * DIR_DEG * RAD);
  });
  return Math.hypot(east, north) > 1e-9 ? (Math.atan2(east, north) / RAD + 360) % 360 : null;
}

/** How much of the snow from one wind lies on slopes turned away from it, and 45°, 90°, … off that. */
const LOADED_BY_TURN = [1, 0.5, 0.2, 0, 0];

function loadedAspectsOf(movedFrom: readonly number[]): number[] {
  const loaded = Array.from({ length: 8 }, (_, sector) =>
    movedFrom.reduce((sum, cm, direction) => {
      const apart = Math.abs(sector * 45 - ((direction * DIR_DEG + 180) % 360));
      const turns = Math.min(apart, 360 - apart) / 45;
      const near = Math.floor(turns);
      const weight = LOADED_BY_TURN[near]! * (1 - turns + near) + LOADED_BY_TURN[Math.min(4, near + 1)]! * (turns - near);
      return sum + cm * weight;
    }, 0),
  );
  const sum = loaded.reduce((total, cm) => total + cm, 0);
  return loaded.map((cm) => (sum > 0 ? cm / sum : 0));
}

/** The wind speeds below which a fifth and four fifths of the snow were moved. */
function windRangeOf({ n, nBands, windMs, movedCm }: DriftBudget, first: number, last: number): [number, number] | null {
  const moves: { kmh: number; cm: number }[] = [];
  for (let b = 0; b < nBands; b++) {
    for (let h = first; h <= last; h++) {
      if (movedCm[b * n + h]! > 0) moves.push({ kmh: windMs[b * n + h]! * 3.6, cm: movedCm[b * n + h]! });
    }
  }
  if (moves.length === 0) return null;
  moves.sort((a, b) => a.kmh - b.kmh);
  const total = moves.reduce((sum, { cm }) => sum + cm, 0);
  const kmhAt = (share: number) => {
    let sum = 0;
    const reached = moves.find(({ cm }) => {
      sum += cm;
      return sum >= share * total;
    });
    return (reached ?? moves.at(-1)!).kmh;
  };
  return [kmhAt(0.2), kmhAt(0.8)];
}

function ridgeMaxOf({ ridgeKmh, times }: DriftBudget, first: number, last: number): Pick<DriftSummary, 'ridgeMaxKmh' | 'ridgeMaxTime'> {
  const winds = ridgeKmh.slice(first, last + 1);
  const most = winds.reduce((a, b) => Math.max(a, b), -1);
  if (most < 0) return { ridgeMaxKmh: null, ridgeMaxTime: null };
  return { ridgeMaxKmh: most, ridgeMaxTime: times[first + winds.indexOf(most)] ?? null };
}
