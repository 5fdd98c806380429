import { freshness } from '@/core/freshness';
import { hazardCell } from '@/plan/hazardCell';
import type { HumanDecision, TourPlan } from '@/plan/tourPlan';

/**
 * A plan as the card reads it. Saved plans come from storage, and from whatever version saved them: each block, and each figure
 * in a group, may be missing.
 */
export type ShownPlan = Partial<Omit<TourPlan, Group | 'humanDecisions'>> & { [Name in Group]?: Partial<TourPlan[Name]> | null } & {
  decisions: ShownDecision[];
};
type Group = 'meta' | 'route' | 'terrain' | 'conditions' | 'logistics';

export type ShownDecision = Pick<HumanDecision, 'kind' | 'material' | 'diverged'>;

/** What a plan says of its own age holds for the day in Japan on which it is looked at, not for the one on which it was made. */
export function shownPlan(plan: TourPlan, today: string): ShownPlan {
  const { humanDecisions, ...blocks }: ShownPlan & Partial<TourPlan> = { ...plan, decisions: [] };
  return {
    ...blocks,
    hazards: blocks.hazards && hazardCell(blocks.hazards.value, today),
    decisions: decisionsOn(today, blocks, humanDecisions ?? []),
  };
}

function decisionsOn(today: string, plan: ShownPlan, known: readonly ShownDecision[]): ShownDecision[] {
  const bulletins = (plan.decisionSupport ?? []).filter(({ kind }) => kind === 'bulletin');
  const isSet = { danger: (plan.danger?.value ?? 0) > 0, rose: Boolean(plan.rose?.value) };
  const about = (entry: 'danger' | 'rose'): ShownDecision[] => {
    if (!isSet[entry]) return known.filter(({ kind }) => kind === `${entry}-unset`);
    const { stale } = freshness('transcript', plan.transcriptAge?.[entry].asOf, today);
    return stale ? [{ kind: `${entry}-stale`, material: bulletins }] : [];
  };
  return [...about('danger'), ...about('rose'), ...known.filter(({ kind }) => !/^(danger|rose)-/.test(kind))];
}
