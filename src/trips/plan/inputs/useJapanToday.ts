import { useEffect, useState } from 'react';
import { planTodayJst } from '@/trips/plan/planDates';

const LOOK_MS = 30_000;

/** Today's date in Japan. A screen in front notices midnight within half a minute. */
export function useJapanToday(focused: boolean): string {
  const [today, setToday] = useState(() => planTodayJst(Date.now()));
  useEffect(() => {
    if (!focused) return;
    const look = () => setToday(planTodayJst(Date.now()));
    look();
    const timer = setInterval(look, LOOK_MS);
    return () => clearInterval(timer);
  }, [focused]);
  return today;
}
