import { useEffect, useRef, useState } from 'react';
import type { WxReading } from '@/conditions/captions';
import type { CloudForecast } from '@/conditions/clouds';
import { clamp } from '@/core/numbers';
import { cloudIntroPending, dismissCloudIntro } from '@/core/persistence';
import { useReducedMotion } from '@/ui/reducedMotion';
import { usePendingHint } from '@/ui/usePendingHint';
import { cloudPanelOpening, cloudSweepPlan, type SweepKey } from '../sliders/sweep';
import { japanClock } from './daySky';

type Shown = {
  /** Not its place in the forecast, which begins anew at every midnight. */
  date: string;
  hour: number;
  reading: WxReading;
  /** What the panel explains or offers above its slider. */
  unfolded: 'dates' | 'details' | null;
};

export type WeatherLayer = ReturnType<typeof useWeatherLayer>;

/** The day, hour and reading of the forecast that the map shows while the weather panel is open. */
export function useWeatherLayer(forecast: CloudForecast | null, nowMs: number, panelOpen: boolean) {
  const [chosen, setChosen] = useState<Shown | null>(null);
  const [sweep, setSweep] = useState<SweepKey[] | null>(null);
  const swept = useRef(false);
  const [introPending, endIntro] = usePendingHint(cloudIntroPending, dismissCloudIntro);
  const reduceMotion = useReducedMotion();

  const today = forecast ? dayOf(forecast, japanClock(nowMs).date) : 0;
  const isOn = panelOpen && forecast !== null && chosen !== null;
  const day = isOn ? Math.max(today, dayOf(forecast, chosen.date)) : today;
  const light = isOn ? forecast.days[day]! : null;
  const reading = chosen?.reading ?? 'cloud';

  const coarse = light?.coarse ?? false;
  const hourCount = forecast?.hours.length ?? 0;
  useEffect(() => {
    if (isOn) console.log(`[judge] cloud-tl day=${day} hours=${hourCount} coarse=${coarse ? 1 : 0}`);
  }, [isOn, day, hourCount, coarse]);
  useEffect(() => {
    if (isOn) console.log(`[judge] wx-reading r=${reading}`);
  }, [isOn, reading]);

  return {
    isOn,
    today,
    day,
    /** Null while the panel is closed. */
    hour: light && clamp(chosen!.hour, light.sunriseH, light.sunsetH),
    reading,
    unfolded: isOn ? chosen.unfolded : null,
    sweep,
    endSweep: () => setSweep(null),
    endIntro,

    /** To be called as the panel opens. */
    startWith(wanted: WxReading): void {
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
    show: (changes: Partial<Shown>) => setChosen((last) => last && { ...last, ...changes }),
  };
}

const dayOf = ({ days }: CloudForecast, date: string): number =>
  Math.max(
    0,
    days.findIndex((day) => day.date === date),
  );
