/** Leaves the rest of a frame to drawing and touches. */
const SLICE_MS = 10;

/** Does long work a little at a time. Null when it was no longer wanted. */
export async function inSlices<Result>(work: Generator<void, Result>, isWanted: () => boolean): Promise<Result | null> {
  for (;;) {
    const begunAt = performance.now();
    while (performance.now() - begunAt < SLICE_MS) {
      const { done, value } = work.next();
      if (done) return value;
    }
    await new Promise<void>((resolve) => setTimeout(resolve, 0));
    if (!isWanted()) return null;
  }
}
