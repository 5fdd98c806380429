import { useEffect, useRef, useState } from 'react';
import type { WxReading } from '@/conditions/captions';
import type { CloudForecast } from '@/conditions/clouds';
import { clamp } from '@/core/numbers';
import { cloudIntroPending, dismissCloudIntro } from '@/core/persistence';
import { useReducedMotion } from '@/ui/reducedMotion';
import { usePendingHint } from '@/ui/usePendingHint';
import { japanClock } from '../layers/daySky';
import { cloudPanelOpening, cloudSweepPlan, type SweepKey } from '../sliders/sweep';

type Shown = {
  /** Not its place in the forecast, which begins anew at every midnight. */
  date: string;
  hour: number;
  reading: WxReading;
  /** What the panel explains or offers above its slider. */
  unfolded: 'dates' | 'details' | null;
};

export type WeatherPanelState = ReturnType<typeof useWeatherPanel>;

/** The day, hour and reading that the weather panel has the map show. */
export function useWeatherPanel(forecast: CloudForecast | null, nowMs: number, focused: boolean) {
  const [chosen, setChosen] = useState<Shown | null>(null);
  const [sweep, setSweep] = useState<SweepKey[] | null>(null);
  const swept = useRef(false);
  const [introPending, endIntro] = usePendingHint(cloudIntroPending, dismissCloudIntro);
  const reduceMotion = useReducedMotion();

  useEffect(() => {
    if (!focused) setChosen(null);
  }, [focused]);

  const today = forecast ? dayOf(forecast, japanClock(nowMs).date) : 0;
  const shown = forecast && chosen;
  const day = shown ? Math.max(today, dayOf(forecast, chosen.date)) : today;
  const light = shown && forecast.days[day]!;
  const reading = chosen?.reading ?? 'cloud';

  const open = shown !== null;
  const coarse = light?.coarse ?? false;
  const hourCount = forecast?.hours.length ?? 0;
  useEffect(() => {
    if (open) console.log(`[judge] cloud-tl day=${day} hours=${hourCount} coarse=${coarse ? 1 : 0}`);
  }, [open, day, hourCount, coarse]);
  useEffect(() => {
    if (open) console.log(`[judge] wx-reading r=${reading}`);
  }, [open, reading]);

  return {
    open,
    today,
    day,
    /** Null while the panel is closed. */
    hour: light && clamp(chosen!.hour, light.sunriseH, light.sunsetH),
    reading,
    unfolded: shown && chosen.unfolded,
    sweep,
    endSweep: () => setSweep(null),
    endIntro,

    openWith(wanted: WxReading): void {
      if (!forecast) return;
      const now = japanClock(Date.now());
      const first = dayOf(forecast, now.date);
      const opening = cloudPanelOpening(forecast.days.slice(first), now.hour);
      const opened = forecast.days[first + opening.day]!;
      const plan = cloudSweepPlan({ introPending, sweptThisMount: swept.current, reduceMotion, day: opened, restH: opening.hour });
      if (plan.keys) swept.current = true;
      else console.log(`[judge] cloud-sweep skip reason=${plan.reason}`);
      setSweep(plan.keys);
      setChosen({ date: opened.date, hour: opening.hour, reading: wanted, unfolded: null });
    },
    close(): void {
      if (open) endIntro();
      setChosen(null);
    },
    show: (changes: Partial<Shown>) => setChosen((last) => last && { ...last, ...changes }),
  };
}

const dayOf = ({ days }: CloudForecast, date: string): number =>
  Math.max(
    0,
    days.findIndex((day) => day.date === date),
  );
