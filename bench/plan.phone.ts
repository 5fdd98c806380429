import { buildTourPlan } from '@/plan/buildTourPlan';
import { TOMORROWS_INPUT } from '@/plan/examplePlans';
import { RETURN_GEOMETRY, type ReachField } from '@/terrain/reach/reach';
import { buildReachMask } from '@/terrain/reach/reachMask';

declare function print(line: string): void;

/** The fastest of many runs: what else the machine does only adds to the others. */
function fastestMs(work: () => unknown): number {
  const times = Array.from({ length: 30 }, () => {
    const start = Date.now();
    for (let i = 0; i < 10; i++) work();
    return (Date.now() - start) / 10;
  });
  return Math.min(...times);
}

const plan = buildTourPlan(TOMORROWS_INPUT);
const plainMs = fastestMs(() => JSON.stringify(plan));
const planMs = fastestMs(() => buildTourPlan(TOMORROWS_INPUT));
print(`one plan: ${planMs.toFixed(1)} ms, ${(planMs / plainMs).toFixed(0)} × a bare JSON.stringify of it`);

const SIDE = 1001;
const plane = (most: number) => Uint8Array.from({ length: SIDE * SIDE }, (_, cell) => ((cell % SIDE) * 7) % most);
const trailhead = { id: 'a', name: 'A', en: 'A', lon: 0, lat: 0 };
const field: ReachField = {
  meta: { v: 2, model: 'bc', quant: 5, clusters: [trailhead], geometry: RETURN_GEOMETRY },
  skin: plane(200),
  climb: plane(70),
  push: plane(80),
  maxslope: plane(60),
};

/** Milliseconds in all, and of the longest piece that nothing can interrupt. */
function paint(): [ms: number, longestMs: number] {
  const start = Date.now();
  let longestMs = 0;
  let pausedAt = start;
  for (const _ of buildReachMask(field, SIDE, SIDE)) {
    const now = Date.now();
    longestMs = Math.max(longestMs, now - pausedAt);
    pausedAt = now;
  }
  return [pausedAt - start, longestMs];
}
const [ms, longestMs] = Array.from({ length: 5 }, paint).sort((a, b) => a[0] - b[0])[0]!;
print(`colours of the way back, ${SIDE} × ${SIDE} cells: ${ms} ms in pieces of at most ${longestMs} ms`);
