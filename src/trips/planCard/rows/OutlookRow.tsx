import type { PlanCell } from '@/plan/tourPlan';
import type { PlanOutlook } from '@/plan/weather/outlook';
import { Row } from '@/trips/planCard/parts';
import { useText } from '@/ui/hooks';
import { OUTLOOK } from './copy';
import { WeatherOutlook } from './WeatherOutlook';

type OutlookRowProps = { outlook: PlanCell<PlanOutlook> | null | undefined; selDate: string; onPickDate?: (date: string) => void };

export function OutlookRow({ outlook, selDate, onPickDate }: OutlookRowProps) {
  const say = useText();
  if (!outlook || outlook.value.days.length < 2) return null;
  return (
    <Row title={say(OUTLOOK.title)} tier="model">
      <WeatherOutlook outlook={outlook.value} selectedDate={selDate} onPickDate={onPickDate} />
    </Row>
  );
}
