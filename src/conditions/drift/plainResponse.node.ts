import { DRIFT_PARAMS as P } from './driftParams';

const RAD = Math.PI / 180;
const clamp = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));
const round = (value: number) => Math.floor(value + 0.5);
const mean = (values: number[]) => (values.length === 0 ? null : values.reduce((sum, value) => sum + value, 0) / values.length);

type Ground = { z: (x: number, y: number) => number; W: number; H: number; dx: number; dy: number; step: number };

/**
 * The balance of one wind in its plainest form: every point looked at by itself, every cell after its upwind neighbours. Slow,
 * and the measure of the fast one.
 */
export function plainBalance({ z, W, H, dx, dy, step }: Ground, windFromDeg: number, strong: boolean): number[] {
  const nx = Math.floor((W - 1) / step) + 1;
  const ny = Math.floor((H - 1) / step) + 1;
  const [cx, cy] = [step * dx, step * dy];
  const clamped = (x: number, y: number) => z(clamp(x, 0, W - 1), clamp(y, 0, H - 1));
  const theta = windFromDeg * RAD;

  /** The steepest rise along a ray, in degrees; null when no point lies on the grid. */
  const rise = (x: number, y: number, deg: number, distances: number[]): number | null => {
    let most: number | null = null;
    for (const s of distances) {
      const px = x + round((s * Math.sin(theta + deg * RAD)) / dx);
      const py = y + round((-s * Math.cos(theta + deg * RAD)) / dy);
      if (px < 0 || px >= W || py < 0 || py >= H) break;
      most = Math.max(most ?? Number.NEGATIVE_INFINITY, (z(px, py) - z(x, y)) / s);
    }
    return most === null ? null : Math.atan(most) / RAD;
  };
  const spacing = (cx + cy) / 2;
  const near: number[] = [];
  for (let s = spacing; s <= P.sxSepM + 1e-6; s += spacing) near.push(s);
  const local = near.filter((s, k) => k === 0 || s <= P.sxLocalM + 1e-6);
  const far: number[] = [];
  for (let s = P.sxSepM + P.farSampleM; s <= P.sxOutM; s += P.farSampleM) far.push(s);
  const farOf: Record<number, number> = { [-15]: -10, [-10]: -10, [-5]: -10, 0: 0, 5: 0, 10: 10, 15: 10 };

  const cells = Array.from({ length: nx * ny }, (_, c) => {
    const [x, y] = [(c % nx) * step, Math.floor(c / nx) * step];
    const east = (clamped(x + step, y) - clamped(x - step, y)) / ((Math.min(x + step, W - 1) - Math.max(x - step, 0)) * dx);
    const south = (clamped(x, y + step) - clamped(x, y - step)) / ((Math.min(y + step, H - 1) - Math.max(y - step, 0)) * dy);
    const slope = Math.atan(Math.hypot(east, south));
    const aspect = Math.atan2(-east, south);
    const posts = (metres: number, size: number) => Math.max(1, round(metres / size));
    const bend = (columns: number, rows: number, metres: number) =>
      (z(x, y) - (clamped(x - columns, y - rows) + clamped(x + columns, y + rows)) / 2) / (2 * metres);
    const [ex, ey, gx, gy] = [posts(P.etaM, dx), posts(P.etaM, dy), posts(P.etaM / Math.SQRT2, dx), posts(P.etaM / Math.SQRT2, dy)];
    const bends = bend(ex, 0, P.etaM) + bend(0, ey, P.etaM) + (bend(gx, gy, P.etaM) + bend(gx, -gy, P.etaM)) / Math.SQRT2;
    const crest = clamp(bends / 4 / (2 * P.curvRef), -0.5, 0.5);
    if (slope >= P.cliffDeg * RAD) return { erode: 0, rate: 0 };

    const rays = Object.entries(farOf).map(([deg, farDeg]) => ({
      local: rise(x, y, Number(deg), local),
      near: rise(x, y, Number(deg), near),
      far: rise(x, y, farDeg, far),
    }));
    const known = (values: (number | null)[]) => values.filter((value) => value !== null);
    const SL = mean(known(rays.map((ray) => ray.local))) ?? 0;
    const SN = mean(known(rays.map((ray) => ray.near))) ?? 0;
    const SF = mean(known(rays.map((ray) => ray.far))) ?? SN;
    const SO =
      mean(known(rays.map((ray) => (ray.near === null ? ray.far : ray.far === null ? ray.near : Math.max(ray.near, ray.far))))) ?? 0;

    const facing = clamp((slope * Math.cos(theta - aspect)) / (2 * P.slopeRefDeg * RAD), -0.5, 0.5);
    const wind = 1 + P.gammaS * facing + P.gammaC * crest;
    const lee = SN > P.sepDeg ? wind * P.sepLeeWind : wind;
    const up = clamp((wind - 1) / 0.5, 0, 1);
    const down = clamp((1 - lee) / 0.5, 0, 1);
    const more = SL - SF > P.sbDeg && SF > P.sxoDeg ? P.depDrift : 1;
    let erode = Math.min(1, 0.5 * clamp(-(strong ? Math.min(SL, SO) : SL) / P.sxRefDeg, 0, 1) + 0.5 * up);
    if (strong && SO < P.summitSxDeg) erode = Math.max(erode, P.summitScour);
    if (strong && crest > 0) erode = Math.max(erode, P.summitScour * Math.min(1, crest / 0.5));
    const shelter = clamp((strong ? 0.4 * SL + 0.6 * SO : Math.max(SL, 0.5 * SF)) / P.sxRefDeg, 0, 1);
    let rate = (Math.max(shelter * (1 - up), down) * more) / (strong ? P.depLenStrongM : P.depLenM);
    if (SN > P.sepDeg) rate = Math.max(rate, 1 / (strong ? P.depLenSepStrongM : P.depLenSepM));
    return { erode, rate };
  });

  // One step upwind, by a whole column or row.
  const exact = (value: number) => (Math.abs(value) < 1e-12 ? 0 : value);
  const [stepX, stepY] = [exact(Math.sin(theta)) / cx, exact(-Math.cos(theta)) / cy];
  const longer = Math.max(Math.abs(stepX), Math.abs(stepY));
  const [ox, oy] = [stepX / longer, stepY / longer];
  const way = Math.hypot(ox * cx, oy * cy);
  const passing: (number | undefined)[] = [];
  const deposit: number[] = [];
  const pass = (c: number): number => {
    const [i, j] = [(c % nx) + ox, Math.floor(c / nx) + oy];
    let arriving = 0;
    if (i >= 0 && i <= nx - 1 && j >= 0 && j <= ny - 1) {
      const [i0, j0] = [Math.floor(i), Math.floor(j)];
      for (const [ci, cj, weight] of [
        [i0, j0, (1 - i + i0) * (1 - j + j0)],
        [i0 + 1, j0, (i - i0) * (1 - j + j0)],
        [i0, j0 + 1, (1 - i + i0) * (j - j0)],
        [i0 + 1, j0 + 1, (i - i0) * (j - j0)],
      ] as const) {
        if (weight > 1e-12) arriving += weight * (passing[cj * nx + ci] ?? pass(cj * nx + ci));
      }
    }
    const load = arriving + cells[c]!.erode;
    deposit[c] = Math.min(P.fMax - 1, load * (1 - Math.exp(-cells[c]!.rate * way)));
    const left = load - deposit[c];
    passing[c] = left;
    return left;
  };
  for (let c = 0; c < cells.length; c++) if (passing[c] === undefined) pass(c);
  const eroded = cells.reduce((sum, { erode }) => sum + erode, 0);
  const deposited = deposit.reduce((sum, value) => sum + value, 0);
  if (eroded <= 1e-9 || deposited <= 1e-9) return cells.map(() => 0);
  return cells.map(({ erode }, c) => (deposit[c]! * eroded) / deposited - erode);
}
