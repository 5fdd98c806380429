import type { PlanCell, TourPlan } from './tourPlan';

/**
 * Marks what the app works out by itself as estimates. `restored`: the plan comes from storage; return figures of the first
 * model, which rated them by rules that are gone, are dropped then.
 */
export function withPlanProvenance(plan: TourPlan, { restored = false }: { restored?: boolean } = {}): TourPlan {
  const preV2 = plan.reachPreV2 === true || (restored && isOfFirstReachModel(plan));
  return {
    ...plan,
    route: plan.route && { ...plan.route, ates: estimated(plan.route.ates) },
    terrain: { ...plan.terrain, sections: estimated(plan.terrain.sections) },
    time: estimated(plan.time),
    pace: estimated(plan.pace),
    daylight: estimated(plan.daylight),
    window: estimated(plan.window),
    sun: estimated(plan.sun),
    roseCrossCheck: estimated(plan.roseCrossCheck),
    reach: preV2 ? null : estimated(plan.reach),
    reachUnavailable: preV2 || plan.reachUnavailable,
    ...(preV2 && { reachPreV2: true }),
  };
}

function isOfFirstReachModel({ reach }: TourPlan): boolean {
  if (!reach?.value || reach.value.sampled === 0) return false;
  return reach.value.maxPushM === undefined || reach.value.maxSlopeDeg === undefined;
}

const estimated = <Cell extends PlanCell<unknown> | null>(cell: Cell): Cell =>
  cell && cell.tier !== 'suspect' ? { ...cell, tier: 'estimate' } : cell;
