import { freshness } from '@/core/freshness';
import { hazardCell } from '@/plan/hazardCell';
import type { HumanDecision, TourPlan } from '@/plan/tourPlan';

/** A plan as the card reads it. One that an old version saved may say nothing of the pace. */
export type ShownPlan = Omit<TourPlan, 'humanDecisions' | 'pace'> & { pace: TourPlan['pace'] | null; decisions: ShownDecision[] };

export type ShownDecision = Pick<HumanDecision, 'kind' | 'material' | 'diverged'>;

/** What a plan says of its own age holds for the day in Japan on which it is looked at, not for the one on which it was made. */
export function shownPlan(plan: TourPlan, today: string): ShownPlan {
  const { humanDecisions, ...blocks } = plan;
  return { ...blocks, hazards: hazardCell(plan.hazards.value, today), decisions: decisionsOn(today, plan) };
}

function decisionsOn(today: string, plan: TourPlan): ShownDecision[] {
  const known = plan.humanDecisions;
  const bulletins = plan.decisionSupport.filter(({ kind }) => kind === 'bulletin');
  const isSet = { danger: plan.danger.value > 0, rose: Boolean(plan.rose.value) };
  const about = (entry: 'danger' | 'rose'): ShownDecision[] => {
    if (!isSet[entry]) return known.filter(({ kind }) => kind === `${entry}-unset`);
    const { stale } = freshness('transcript', plan.transcriptAge[entry].asOf, today);
    return stale ? [{ kind: `${entry}-stale`, material: bulletins }] : [];
  };
  return [...about('danger'), ...about('rose'), ...known.filter(({ kind }) => !/^(danger|rose)-/.test(kind))];
}
