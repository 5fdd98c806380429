import type { AreaSource, AreaSourceKind } from '@/core/areas/areas';
import type { DivergedFigure, HumanDecision, HumanDecisionKind, PlanConditions, TourPlan } from './tourPlan';

/** What the user is told to do, and otherwise on a mountain that no avalanche bulletin covers. */
const TEACHING: Record<HumanDecisionKind, { text: string; uncovered?: string }> = {
  'danger-unset': {
    text: "We never rate the avalanche danger for you — read today's official bulletin and transcribe it.",
    uncovered:
      'No authoritative avalanche bulletin covers this mountain, so there is no source-backed danger rating to transcribe. We never invent one.',
  },
  'danger-stale': {
    text: "The danger level on this plan was not transcribed today. Bulletins are reissued every morning — read today's and enter it again.",
    uncovered: 'This danger entry was not made today and cannot be attributed to an authoritative bulletin for this mountain.',
  },
  'rose-unset': {
    text: 'The aspect×elevation rose comes straight from the forecaster; transcribe it, we never infer the flags.',
    uncovered: 'No authoritative bulletin rose covers this mountain. We never infer the flags.',
  },
  'rose-stale': {
    text: 'The rose on this plan was not transcribed today. The forecaster redraws it each morning — open the bulletin and flag it again.',
    uncovered: 'This rose entry was not made today and cannot be attributed to an authoritative bulletin for this mountain.',
  },
  'model-diverge': {
    text: "The forecast models disagree here — we won't pick a winner. Look at the live cams and the official forecast, then judge for yourself.",
  },
  'day-choice': {
    text: 'Which day you go is yours — we lay the days out in date order and never rank them. The input that decides most, the avalanche danger, is not in this outlook: it is published each morning, and no rating exists yet for a future day.',
    uncovered:
      'Which day you go is yours — we lay the days out in date order and never rank them. No authoritative avalanche bulletin covers this mountain, so the outlook holds no source-backed danger rating for any day.',
  },
  'pace-choice': {
    text: 'Your measured pace and the textbook pace disagree about whether this day fits in the daylight. We show both and pick neither: a median of past tours is no promise about this one, and neither number knows how deep the trail-breaking is, how heavy the pack is or who is in the party.',
  },
  'history-meaning': {
    text: "This is what the WEATHER did, not what the snow became. Days without snow do not prove that the snowpack settled, a big storm total does not prove that it did not, and old snow is where persistent weak layers hide. Only today's bulletin and what you find on the slope say what the snow is doing.",
    uncovered:
      'This is what the WEATHER did, not what the snow became. No authoritative avalanche bulletin covers this mountain, and these numbers cannot replace observations and the available source and JMA checks.',
  },
  'sun-meaning': {
    text: "These are sun angles, not snow conditions. Light on a face does not mean that the snow softened, and shade does not mean that it stayed cold or kept powder: that reading belongs to today's bulletin and the slope. The times assume a clear sky and a bare horizon and know neither the cloud nor the ridge's shadow.",
    uncovered:
      'These are sun angles, not snow conditions. No authoritative avalanche bulletin covers this mountain, and the geometry cannot replace observations and the available source and JMA checks. The times assume a clear sky and a bare horizon.',
  },
  'access-unknown': {
    text: "We can't tell you whether the road or winter gate to the trailhead is open today, or whether the lot is plowed — check before you drive.",
  },
  'final-go-no-go': {
    text: 'This plan is a planning aid, not a recommendation. The final go/no-go is yours, made in the field with your own eyes.',
  },
  'change-meaning': {
    text: "These rows say what the numbers did between the two snapshots, and nothing more. A number moving is not the day getting worse, moving back is not it getting better, and no difference is no confirmation: the model can repeat itself exactly and still be wrong, and the snowpack, which none of these numbers describe, can have changed completely. Today's bulletin and what you see on the mountain decide.",
    uncovered:
      'These rows say what the numbers did between the two snapshots, and nothing more. No authoritative avalanche bulletin covers this mountain, and neither a change nor the lack of one can replace observations and the available source and JMA checks.',
  },
};

/** What the plan hands back to the user, always in this order. */
export function humanDecisions(plan: TourPlan): HumanDecision[] {
  const sourcesOf = (...kinds: AreaSourceKind[]) => plan.decisionSupport.filter(({ kind }) => kinds.includes(kind));
  const bulletin = sourcesOf('bulletin');
  const cams = sourcesOf('webcam', 'weather');
  const access = [...sourcesOf('road', 'transport'), ...sourcesOf('webcam')];

  const decisions: HumanDecision[] = [];
  const raise = (kind: HumanDecisionKind, material: AreaSource[], diverged?: DivergedFigure[]) => {
    const { text, uncovered = text } = TEACHING[kind];
    decisions.push({ kind, teaching: bulletin.length > 0 ? text : uncovered, material, ...(diverged && { diverged }) });
  };

  if (plan.danger.value <= 0) raise('danger-unset', bulletin);
  else if (plan.transcriptAge.danger.stale) raise('danger-stale', bulletin);
  if (!plan.rose.value) raise('rose-unset', bulletin);
  else if (plan.transcriptAge.rose.stale) raise('rose-stale', bulletin);
  const diverged = divergedFigures(plan.conditions);
  if (diverged.length > 0) raise('model-diverge', [...cams, ...bulletin], diverged);
  if (plan.outlook) raise('day-choice', bulletin);
  if (plan.pace.value.marginConflict) raise('pace-choice', [...cams, ...bulletin]);
  if (plan.history) raise('history-meaning', [...bulletin, ...cams]);
  if (plan.sun) raise('sun-meaning', [...bulletin, ...cams]);
  raise('access-unknown', access);
  raise('final-go-no-go', [...cams, ...bulletin]);
  if (plan.delta?.value.comparable) raise('change-meaning', [...bulletin, ...cams]);
  return decisions;
}

function divergedFigures({ newSnowCm, tMaxC, windKmh }: PlanConditions): DivergedFigure[] {
  const figures = [
    { key: 'snow', spread: newSnowCm.agreement, unit: 'cm' },
    { key: 'temp', spread: tMaxC.agreement, unit: '°' },
    { key: 'wind', spread: windKmh.agreement, unit: 'km/h' },
  ] as const;
  return figures.flatMap(({ spread, ...figure }) => (spread?.agreement === 'diverge' ? { ...figure, spread } : []));
}
