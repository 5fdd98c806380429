import type { HumanDecision, HumanDecisionKind } from '@/plan/tourPlan';

/** What the model is told of each decision, and otherwise on a mountain that no avalanche bulletin covers. */
const HANDOFF: Record<HumanDecisionKind, { text: string; uncovered?: string }> = {
  'danger-unset': {
    text: 'the avalanche danger is not yet transcribed — read the official bulletin and set it',
    uncovered: 'no authoritative avalanche danger rating covers this mountain; the plan does not invent or fill one in',
  },
  'rose-unset': {
    text: 'the aspect×elevation rose is not yet transcribed — set it from the bulletin',
    uncovered: 'no authoritative aspect×elevation rose covers this mountain; the plan does not infer the flags',
  },
  'danger-stale': {
    text: "the avalanche danger on this plan was NOT transcribed today, so it is an earlier day's bulletin — say so plainly and tell the user to read today's and enter it again; never treat it as current",
    uncovered:
      'this user-entered danger value was not entered today and cannot be attributed to an authoritative bulletin for this mountain',
  },
  'rose-stale': {
    text: "the aspect×elevation rose on this plan was NOT transcribed today, so it is an earlier day's drawing — say so plainly and tell the user to open today's bulletin and flag it again",
    uncovered: 'this user-entered rose was not entered today and cannot be attributed to an authoritative bulletin for this mountain',
  },
  'model-diverge': {
    text: 'the forecast models disagree WITH EACH OTHER about this day — you weigh the range, we will not pick one',
  },
  'day-choice': {
    text: "which day to go is the user's call — the days are laid out unranked, and no future day has an avalanche rating yet",
    uncovered: "which day to go is the user's call — the days are laid out unranked, and no authoritative bulletin rating covers any day",
  },
  'pace-choice': {
    text: "the user's measured pace and the textbook pace disagree about whether the day fits in the daylight — both are shown, neither is chosen for them",
  },
  'history-meaning': {
    text: "the past-weather window says what the WEATHER did, never what the snowpack became — reading one into the other is the bulletin's job, not ours",
    uncovered:
      'the past-weather window says what the WEATHER did, never what the snowpack became; no authoritative bulletin covers this mountain, so use available sources/JMA and observations without asking the model to fill the gap',
  },
  'sun-meaning': {
    text: "the sun times are geometry, not a snow condition and not a schedule — what light or shade does to this snow is the bulletin's reading and the user's on the slope",
    uncovered:
      'the sun times are geometry, not a snow condition or schedule; no authoritative bulletin covers this mountain, so use available sources/JMA and observations without asking the model to fill the gap',
  },
  'change-meaning': {
    text: "what moved since the saved snapshot is arithmetic between the SAME model's run then and its run now (not two different models disagreeing) — a change is not the day getting worse, no change is not confirmation that the plan holds, and neither says anything about the snowpack",
  },
  'access-unknown': {
    text: 'whether the road/winter gate is open today and the lot plowed is unknown to us — the user checks before driving',
  },
  'final-go-no-go': { text: 'the final go/no-go is yours, made in the field with your own eyes' },
};

/** `covered`: an avalanche bulletin exists for the peak. */
export const handoffsFact = (decisions: readonly HumanDecision[], covered: boolean): string =>
  decisions.map(({ kind }) => (covered ? HANDOFF[kind].text : (HANDOFF[kind].uncovered ?? HANDOFF[kind].text))).join('; ');
