import { useState } from 'react';
import { useLoaded } from './useLoaded';

/** Whether a hint that the user sees once is still to be shown, and the function that ends it for good. */
export function usePendingHint(isPending: () => Promise<boolean>, dismiss: () => void): [boolean, () => void] {
  const { value } = useLoaded(isPending);
  const [ended, setEnded] = useState(false);
  const pending = value === true && !ended;
  return [
    pending,
    () => {
      if (!pending) return;
      dismiss();
      setEnded(true);
    },
  ];
}
