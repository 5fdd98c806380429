import { useEffect, useState } from 'react';
import { keyValue } from '@/platform/keyValue';
import type { Activity } from '@/recording/track/trackTypes';
import { RECORD_ACTIVITIES } from './tour/activities';

const KEY = 'kv.rec.activity';

/** What the next recording is to be, as chosen the last time. A store that fails costs only the memory of it. */
export function useChosenActivity(): [Activity, (activity: Activity) => void] {
  const [activity, setActivity] = useState<Activity>('ski-tour');

  useEffect(() => {
    keyValue.get(KEY).then(
      (stored) => {
        const known = RECORD_ACTIVITIES.find(({ id, offered }) => offered && id === stored);
        if (known) setActivity(known.id);
      },
      () => {},
    );
  }, []);

  function choose(chosen: Activity) {
    setActivity(chosen);
    keyValue.set(KEY, chosen).catch(() => {});
  }
  return [activity, choose];
}
