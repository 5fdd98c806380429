import { useCallback, useEffect, useState } from 'react';
import { type Logbook, readLogbook } from './logbook';

export type LogbookReading = {
  /** Null until it has been read. */
  logbook: Logbook | null;
  /** The last reading failed; what an earlier one found stays. */
  failed: boolean;
  reload: () => Promise<void>;
};

/** The saved tours, read anew whenever the screen comes to the front: others may have deleted some. */
export function useLogbook(focused: boolean): LogbookReading {
  const [logbook, setLogbook] = useState<Logbook | null>(null);
  const [failed, setFailed] = useState(false);

  const reload = useCallback(async () => {
    const read = await readLogbook();
    if (read) setLogbook(read);
    setFailed(!read);
  }, []);

  useEffect(() => {
    if (focused) reload();
  }, [focused, reload]);

  return { logbook, failed, reload };
}
