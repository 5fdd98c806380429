import { roundHalfUp } from '@/core/numbers';
import { DRIFT_PARAMS } from './driftParams';
import type { Landform } from './landform';

const DEG = 180 / Math.PI;

/** So many cells side by side are looked at together: each point of a ray is then read once for all of them. */
const ABREAST = 4;

/** Points upwind of a cell at which the ground is looked at: ray after ray, each with points at the same distances. */
type Rays = {
  /** Where the points lie in `land`, seen from the cell. */
  places: Int32Array;
  /** One over the distance, for the points of one ray. */
  perM: Float64Array;
  /** The steepest rise along each ray, for the cells abreast. */
  rises: Float64Array;
};

/** The ground close by, from there to where an eddy may form, and beyond. */
export type Upwind = { local: Rays; near: Rays; far: Rays };

/** How far the ground upwind rises above a cell, or falls away where negative: degrees, for the cells of one row. */
export type Shelter = {
  local: Float32Array;
  /** With the local ground. */
  near: Float32Array;
  far: Float32Array;
  outer: Float32Array;
};

const { windowDeg, windowStepDeg, farRaysDeg } = DRIFT_PARAMS;
const NEAR_RAYS_DEG = Array.from({ length: (2 * windowDeg) / windowStepDeg + 1 }, (_, k) => k * windowStepDeg - windowDeg);
/** Of the few far rays, the one nearest to each near ray. */
const FAR_RAY_OF = Uint8Array.from(NEAR_RAYS_DEG, (deg) => {
  const apart = farRaysDeg.map((farDeg) => Math.abs(farDeg - deg));
  return apart.indexOf(Math.min(...apart));
});

/** The cosine of 90° is 0 here: a trace of it would lead beyond the edge of the grid. */
export function unitVector(deg: number): [east: number, north: number] {
  const exact = (value: number) => (Math.abs(value) < 1e-12 ? 0 : value);
  return [exact(Math.sin(deg / DEG)), exact(Math.cos(deg / DEG))];
}

export function upwindOf({ grid: { dx, dy }, cellM, columns }: Landform, windFromDeg: number): Upwind {
  const { sxLocalM, sxSepM, sxOutM, farSampleM } = DRIFT_PARAMS;
  const spacingM = (cellM[0] + cellM[1]) / 2;
  const nearM = Array.from({ length: Math.floor((sxSepM + 1e-6) / spacingM) }, (_, k) => (k + 1) * spacingM);
  const farM = Array.from({ length: Math.floor((sxOutM - sxSepM) / farSampleM) }, (_, k) => sxSepM + (k + 1) * farSampleM);
  const locals = Math.max(1, nearM.filter((metres) => metres <= sxLocalM + 1e-6).length);
  const rays = (raysDeg: readonly number[], distancesM: readonly number[]): Rays => ({
    places: Int32Array.from(
      raysDeg.flatMap((deg) => {
        const [east, north] = unitVector(windFromDeg + deg);
        return distancesM.map((metres) => roundHalfUp((metres * east) / dx) + roundHalfUp((-metres * north) / dy) * columns);
      }),
    ),
    perM: Float64Array.from(distancesM, (metres) => 1 / metres),
    rises: new Float64Array(raysDeg.length * ABREAST),
  });
  return {
    local: rays(NEAR_RAYS_DEG, nearM.slice(0, locals)),
    near: rays(NEAR_RAYS_DEG, nearM.slice(locals)),
    far: rays(farRaysDeg, farM),
  };
}

export function shelterFor(columns: number): Shelter {
  const row = () => new Float32Array(columns);
  return { local: row(), near: row(), far: row(), outer: row() };
}

/** Finds the shelter of some cells of a row. */
export function findShelter(
  { grid, land, columns, origin }: Landform,
  { local, near, far }: Upwind,
  shelter: Shelter,
  row: number,
  from: number,
  to: number,
): void {
  const { step } = grid;
  for (let i = from; i < to; i += ABREAST) {
    const site = origin + row * step * columns + i * step;
    findRises(local, land, site, step);
    findRises(near, land, site, step);
    findRises(far, land, site, step);
    for (let k = 0; k < ABREAST && i + k < to; k++) averageRises(local.rises, near.rises, far.rises, k, shelter, i + k);
  }
}

/** A ray that is beyond the edge from its first point on rises by -Infinity. */
function findRises({ places, perM, rises }: Rays, land: Float32Array, site: number, step: number): void {
  const points = perM.length;
  const step2 = 2 * step;
  const step3 = 3 * step;
  const h0 = land[site]!;
  const h1 = land[site + step]!;
  const h2 = land[site + step2]!;
  const h3 = land[site + step3]!;
  for (let ray = 0, k = 0; ray < rises.length; ray += ABREAST) {
    let m0 = Number.NEGATIVE_INFINITY;
    let m1 = m0;
    let m2 = m0;
    let m3 = m0;
    for (let n = 0; n < points; n++, k++) {
      const at = site + places[k]!;
      const per = perM[n]!;
      const r0 = (land[at]! - h0) * per;
      const r1 = (land[at + step]! - h1) * per;
      const r2 = (land[at + step2]! - h2) * per;
      const r3 = (land[at + step3]! - h3) * per;
      if (r0 > m0) m0 = r0;
      if (r1 > m1) m1 = r1;
      if (r2 > m2) m2 = r2;
      if (r3 > m3) m3 = r3;
    }
    rises[ray] = m0;
    rises[ray + 1] = m1;
    rises[ray + 2] = m2;
    rises[ray + 3] = m3;
  }
}

/** What the arc tangent makes of a ray that has met no ground. */
const NO_GROUND = -Math.PI / 2;

/** Turns the rises of cell `k` abreast into angles, and averages those that have met ground. */
function averageRises(local: Float64Array, near: Float64Array, far: Float64Array, k: number, shelter: Shelter, i: number): void {
  for (let ray = k; ray < far.length; ray += ABREAST) far[ray] = Math.atan(far[ray]!);
  let localSum = 0;
  let nearSum = 0;
  let farSum = 0;
  let outerSum = 0;
  let nears = 0;
  let fars = 0;
  let outers = 0;
  for (let ray = 0, at = k; ray < FAR_RAY_OF.length; ray++, at += ABREAST) {
    const localAngle = Math.atan(local[at]!);
    const nearAngle = near[at]! > local[at]! ? Math.atan(near[at]!) : localAngle;
    const farAngle = far[FAR_RAY_OF[ray]! * ABREAST + k]!;
    let outerAngle = farAngle;
    if (nearAngle > outerAngle) outerAngle = nearAngle;
    if (nearAngle > NO_GROUND) {
      localSum += localAngle;
      nearSum += nearAngle;
      nears += 1;
    }
    if (farAngle > NO_GROUND) {
      farSum += farAngle;
      fars += 1;
    }
    if (outerAngle > NO_GROUND) {
      outerSum += outerAngle;
      outers += 1;
    }
  }
  shelter.local[i] = (localSum / (nears || 1)) * DEG;
  shelter.near[i] = (nearSum / (nears || 1)) * DEG;
  shelter.far[i] = fars > 0 ? (farSum / fars) * DEG : shelter.near[i]!;
  shelter.outer[i] = (outerSum / (outers || 1)) * DEG;
}
