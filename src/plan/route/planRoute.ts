import { finite } from '@/core/numbers';
import { type BakedRun, computeSegs } from '@/core/route';
import { routeTerrainTrust } from '@/core/trust';
import type { PlanRoute } from '@/plan/tourPlanInput';

/** A published run as a plan takes it; `lowestM` is the lowest elevation of its terrain. */
export const planRoute = (run: BakedRun, lowestM: number): PlanRoute => ({
  name: run.name ?? '',
  lengthM: finite(run.length) ?? 0,
  verticalM: finite(run.vertical),
  maxSlope: finite(run.maxSlope),
  aspect: run.aspect ?? null,
  band: run.band ?? null,
  ates: run.ates ?? null,
  difficulty: run.difficulty ?? null,
  segs: computeSegs(run.points, lowestM, run.pSlope, run.pAspect),
  trust: routeTerrainTrust(run.points, run.maxSlope),
});
