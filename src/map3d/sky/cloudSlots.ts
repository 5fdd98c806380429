import type { CloudFrame } from '@/conditions/cloudFrame';
import { clamp, finite } from '@/core/numbers';

// The clouds that can stand around a peak: always the same ones at the same places, of which the forecast shows some.

export type CloudKind = 'low' | 'mid' | 'high' | 'summit' | 'decklow' | 'deckmid';

/** One cloud. The ring points are 45° apart, 0 in the north; `sub` counts the clouds of a kind, or of a kind at a ring point. */
export type CloudSlot = { kind: CloudKind; sector: number; sub: number };

/** A picture of a cloud within a cloud: where it stands and how large it is, in metres, its turn, and its part of the opacity. */
export type CloudQuad = { pos: readonly [x: number, y: number, z: number]; size: number; zRot: number; opFrac: number };

export type PlacedCloud = CloudSlot & {
  /** Radians from the east towards the south. */
  baseAngle: number;
  ringDist: number;
  /** Of the height at which clouds of this kind float. */
  yMul: number;
  quads: CloudQuad[];
};

export const isDeck = ({ kind }: CloudSlot): boolean => kind === 'decklow' || kind === 'deckmid';

/** From 0 to 1, always the same for the same two numbers. */
function rnd(a: number, b: number): number {
  const x = Math.sin(a * 12.9898 + b * 78.233) * 43758.5453;
  return x - Math.floor(x);
}

const RAD = Math.PI / 180;
const SECTORS = [0, 1, 2, 3, 4, 5, 6, 7];
const jitter = (seed: number): number => (rnd(seed, 7) - 0.5) * 0.35;

/** A heap of pictures, wider than high. */
function cluster(seed: number, spreadM: number): CloudQuad[] {
  return Array.from({ length: 6 + Math.floor(rnd(seed, 4) * 3) }, (_, i) => {
    const n = 131 * seed + i;
    return {
      pos: [(rnd(n, 51) - 0.5) * spreadM, (rnd(n, 52) - 0.5) * spreadM * 0.28, (rnd(n, 53) - 0.5) * spreadM * 0.9],
      size: spreadM * (0.5 + 0.5 * rnd(n, 54)),
      zRot: rnd(n, 55) * 2 * Math.PI,
      opFrac: 0.5 + 0.4 * rnd(n, 56),
    };
  });
}

const sheet = (size: number, turn: number): CloudQuad[] => [{ pos: [0, 0, 0], size, zRot: turn * 2 * Math.PI, opFrac: 0.85 }];

/** How many there are. */
export const CLOUDS = 40;

/** All clouds around a terrain of this radius. */
export function placeClouds(radiusM: number): PlacedCloud[] {
  const some = (count: number, make: (sub: number) => Omit<PlacedCloud, 'sector' | 'sub'>): PlacedCloud[] =>
    Array.from({ length: count }, (_, sub) => ({ sector: 0, sub, ...make(sub) }));
  const low = (sector: number, sub: number): PlacedCloud => ({
    kind: 'low',
    sector,
    sub,
    baseAngle: (45 * sector + (sub === 0 ? -6 : 18) - 90) * RAD + jitter(300 + 11 * sector + sub),
    ringDist: radiusM * (1.08 + 0.45 * rnd(sector, 61 + sub)),
    yMul: 0.92 + 0.16 * rnd(sector, 62 + sub),
    quads: cluster(300 + 11 * sector + sub, 0.55 * radiusM),
  });
  const mid = (sector: number): PlacedCloud => ({
    kind: 'mid',
    sector,
    sub: 0,
    baseAngle: (45 * sector - 90) * RAD + jitter(500 + 13 * sector),
    ringDist: radiusM * (1.5 + 0.7 * rnd(sector, 63)),
    yMul: 0.94 + 0.12 * rnd(sector, 64),
    quads: cluster(500 + 13 * sector, 0.8 * radiusM),
  });
  return [
    ...SECTORS.flatMap((sector) => [low(sector, 0), low(sector, 1), mid(sector)]),
    ...some(3, (j) => ({
      kind: 'high',
      baseAngle: rnd(j, 71) * 2 * Math.PI,
      ringDist: radiusM * (2 + 0.8 * rnd(j, 72)),
      yMul: 2.2 + 0.5 * rnd(j, 73),
      quads: cluster(700 + 17 * j, 1.1 * radiusM),
    })),
    ...some(3, (j) => ({
      kind: 'summit',
      baseAngle: (120 * j - 90) * RAD + jitter(900 + 19 * j),
      ringDist: radiusM * (0.1 + 0.18 * rnd(j, 81)),
      yMul: 1 + 0.1 * rnd(j, 82),
      quads: cluster(900 + 19 * j, 0.5 * radiusM),
    })),
    ...some(6, (j) => ({
      kind: 'decklow',
      baseAngle: rnd(j, 91) * 2 * Math.PI,
      ringDist: radiusM * 1.05 * rnd(j, 92),
      yMul: 1 + 0.02 * j,
      quads: sheet(radiusM * (1 + 0.5 * rnd(j, 93)), rnd(j, 94)),
    })),
    ...some(4, (j) => ({
      kind: 'deckmid',
      baseAngle: rnd(j, 95) * 2 * Math.PI,
      ringDist: radiusM * 1.2 * rnd(j, 96),
      yMul: 1 + 0.025 * j,
      quads: sheet(radiusM * (1.3 + 0.5 * rnd(j, 97)), rnd(j, 98)),
    })),
  ];
}

/** From 0 to 1 while a cover in percent rises over a range. */
function ramp(pct: number, from: number, range: number): number {
  const t = clamp((pct - from) / range, 0, 1);
  return t * t * (3 - 2 * t);
}

const HIGH_RAMPS = [
  { from: 8, range: 10 },
  { from: 30, range: 25 },
  { from: 60, range: 30 },
];

/** How strongly the forecast shows a cloud; null when it does not, or when what that depends on is unknown. */
export function cloudSlotOpacity({ kind, sector, sub }: CloudSlot, frame: CloudFrame | null): number | null {
  if (!frame) return null;
  const { sectors, lowBaseM } = frame;
  const weighted = (pct: number | null | undefined, weight: (pct: number) => number): number | null => {
    const cover = finite(pct);
    return cover === null ? null : weight(cover);
  };
  switch (kind) {
    case 'low':
      if (finite(lowBaseM) === null) return null;
      return weighted(sectors[sector]?.lowPct, (p) => (sub === 0 ? ramp(p, 10, 15) : ramp(p, 50, 20)) * (0.3 + 0.0045 * p));
    case 'mid':
      return weighted(sectors[sector]?.midPct, (p) => ramp(p, 10, 15) * (0.18 + 0.003 * p));
    case 'high':
      return weighted(frame.highPct, (p) => ramp(p, HIGH_RAMPS[sub]!.from, HIGH_RAMPS[sub]!.range) * (0.16 + 0.0014 * p));
    case 'summit':
      return weighted(frame.shroud, (shroud) => 0.34 * shroud);
    case 'decklow':
      if (finite(lowBaseM) === null) return null;
      return weighted(meanOf(frame, 'lowPct'), (p) => ramp(p, 45, 25) * (0.2 + 0.0022 * p));
    case 'deckmid':
      return weighted(meanOf(frame, 'midPct'), (p) => ramp(p, 45, 25) * (0.16 + 0.0018 * p));
  }
}

/** Over the summit and the ring; null when one of them is unknown. */
function meanOf(frame: CloudFrame, cover: 'lowPct' | 'midPct'): number | null {
  if (frame.sectors.length === 0) return null;
  let sum = finite(frame[cover]);
  for (const sector of frame.sectors) {
    const pct = finite(sector[cover]);
    sum = sum === null || pct === null ? null : sum + pct;
  }
  return sum === null ? null : sum / (frame.sectors.length + 1);
}
