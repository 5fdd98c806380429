import { useCallback } from 'react';
import { storedValue } from '@/core/storedValue';
import { type PaceRead, readPace } from '@/plan/time/pace';
import { readLogbook } from '@/recording/logbook/logbook';
import { useStored } from '@/ui/hooks';
import { useLoaded } from '@/ui/useLoaded';

/** Whether plans go by the user's own pace as soon as there is one. */
const ownPace = storedValue(
  'kelvaron.pacePref.v1',
  false,
  (text) => ({ yours: true, textbook: false })[text] ?? null,
  (own) => (own ? 'yours' : 'textbook'),
);

export type Pace = { paceRead: PaceRead | null; useMyPace: boolean; chooseMyPace: (own: boolean) => void };

/** The pace of the recorded tours, read once. */
export function usePace(): Pace {
  const { value: paceRead } = useLoaded(
    useCallback(async () => {
      const logbook = await readLogbook();
      return logbook && readPace(logbook.tours.flatMap(({ pace }) => pace ?? []));
    }, []),
  );
  const [wanted, chooseMyPace] = useStored(ownPace);
  return { paceRead, useMyPace: wanted, chooseMyPace };
}
