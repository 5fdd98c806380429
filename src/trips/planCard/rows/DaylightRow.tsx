import { Text } from 'react-native';
import { fmtClock } from '@/core/calendar';
import type { DaylightBudget, DaylightMargin } from '@/plan/time/daylight';
import type { PlanCell } from '@/plan/tourPlan';
import { Caution, Fact, Missing, Note, Quiet, Row } from '@/trips/planCard/parts';
import { useText } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import { DAYLIGHT } from './copy';

const marginColor = (marginH: number): string => (marginH < 0 ? C.danger : marginH < 1 ? C.warn : C.accent);

type DaylightRowProps = {
  daylight: PlanCell<DaylightBudget> | null;
  margin: DaylightMargin | null;
};

/** Whether the tour fits into the light of the day. */
export function DaylightRow({ daylight, margin }: DaylightRowProps) {
  const say = useText();
  if (!daylight) {
    return (
      <Row title={say(DAYLIGHT.title)} tier="estimate">
        <Missing>{say(DAYLIGHT.unknown)}</Missing>
      </Row>
    );
  }
  const { sunriseH, sunsetH, daylightH, tourH, latestStartH } = daylight.value;
  return (
    <Row title={say(DAYLIGHT.title)} tier="estimate">
      <Fact icon="sunny-outline">
        {fmtClock(sunriseH)} → {fmtClock(sunsetH)}
        <Quiet>
          {'  '}
          {say(DAYLIGHT.daylight, daylightH)}
        </Quiet>
      </Fact>
      {tourH !== null && margin && (
        <Fact icon="hourglass-outline" color={marginColor(margin.hours)}>
          {say(DAYLIGHT.tour, tourH)}
          <Quiet>{'  →  '}</Quiet>
          <Text style={{ color: marginColor(margin.hours) }}>{say(DAYLIGHT[margin.kind], Math.abs(margin.hours))}</Text>
        </Fact>
      )}
      {latestStartH !== null && latestStartH >= 0 && <Caution>{say(DAYLIGHT.latestStart, fmtClock(latestStartH))}</Caution>}
      <Note of={daylight} />
    </Row>
  );
}
