import { useEffect, useState } from 'react';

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

/** What the work results in; null until then. Another `begin` starts anew, so keep it the same function by `useMemo`. */
export function useInSlices<Result>(begin: (() => Generator<void, Result>) | null): Result | null {
  const [result, setResult] = useState<Result | null>(null);
  useEffect(() => {
    if (!begin) return;
    let wanted = true;
    inSlices(begin(), () => wanted).then((done) => wanted && setResult(done));
    return () => {
      wanted = false;
      setResult(null);
    };
  }, [begin]);
  return result;
}
