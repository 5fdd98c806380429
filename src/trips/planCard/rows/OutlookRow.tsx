import type { PlanCell } from '@/plan/tourPlan';
import type { PlanOutlook } from '@/plan/weather/outlook';
import { FetchedAt, Row } from '@/trips/planCard/parts';
import { useText } from '@/ui/hooks';
import { OUTLOOK } from './copy';
import { WeatherOutlook } from './WeatherOutlook';

type OutlookRowProps = {
  outlook: PlanCell<PlanOutlook> | null;
  fetchedAt: string | null | undefined;
  selDate: string;
  onPickDate?: (date: string) => void;
};

export function OutlookRow({ outlook, fetchedAt, selDate, onPickDate }: OutlookRowProps) {
  const say = useText();
  if (!outlook || outlook.value.days.length < 2) return null;
  return (
    <Row title={say(OUTLOOK.title)} tier="model">
      <WeatherOutlook outlook={outlook.value} selectedDate={selDate} onPickDate={onPickDate} />
      <FetchedAt stamp={fetchedAt} />
    </Row>
  );
}
