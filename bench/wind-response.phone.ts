import { driftGridFromHeights } from '@/conditions/drift/driftGrid';
import { createWindResponseJob } from '@/conditions/drift/windResponse';
import { mountain } from './mountain';

declare function print(line: string): void;

/** Enough of the work to have met each kind of step. */
const PART = 0.2;

for (const side of [512, 1001]) {
  const job = createWindResponseJob(
    driftGridFromHeights({ heights: mountain(side), grid: [side, side], ele: [300, 1900], metric: [10_000, 10_000] }),
  );
  const slices: number[] = [];
  while (job.progress < PART) {
    const begun = Date.now();
    job.step();
    slices.push(Date.now() - begun);
  }
  slices.sort((a, b) => b - a);
  const wholeS = job.busyMs / job.progress / 1000;
  print(
    `${side} × ${side} cells on the phone's engine: longest slice ${slices[0]} ms of 12 asked for, about ${wholeS.toFixed(0)} s in all`,
  );
}
