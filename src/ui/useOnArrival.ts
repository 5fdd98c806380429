import { useEffect, useEffectEvent } from 'react';

/**
 * Acts each time a tap or a link has led here. Every one brings a number of its own, so that the same parameters count again.
 * With `isHere` it waits until that is true, and acts again whenever it has become true anew.
 */
export function useOnArrival(arrival: number | undefined, act: () => void, isHere = true): void {
  const onArrival = useEffectEvent(act);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new number counts by itself
  useEffect(() => {
    if (isHere) onArrival();
  }, [arrival, isHere]);
}
