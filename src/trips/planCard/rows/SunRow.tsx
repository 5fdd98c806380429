import { type DimensionValue, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { compass8 } from '@/conditions/wind';
import { fmtClock } from '@/core/calendar';
import { clamp, roundHalfUp } from '@/core/numbers';
import type { PlanSun, SlopeSun } from '@/plan/time/sunOnSlopes';
import type { PlanCell } from '@/plan/tourPlan';
import { Caution, Missing, Row } from '@/trips/planCard/parts';
import { useText } from '@/ui/hooks';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { SUN } from './copy';

/** When the sun strikes the steepest parts of the route. */
export function SunRow({ sun }: { sun: PlanCell<PlanSun> | null }) {
  const say = useText();
  if (!sun) return null;
  const { sunUp, dayFromH, dayToH, maxAltDeg, slopes, omittedN, daylightGiven } = sun.value;
  if (!sunUp) {
    return (
      <Row title={say(SUN.title)} tier="estimate">
        <Missing>{say(SUN.neverRises)}</Missing>
      </Row>
    );
  }
  return (
    <Row title={say(SUN.title)} tier="estimate">
      <Text style={styles.day}>
        {fmtClock(dayFromH)}–{fmtClock(dayToH)} · {say(SUN.peak, maxAltDeg)}
      </Text>
      {slopes.map((slope) => (
        <Slope key={slope.i} slope={slope} day={sun.value} />
      ))}
      <Caution>
        {[say(SUN.legend), omittedN > 0 && say(SUN.omitted, omittedN), !daylightGiven && say(SUN.computed)].filter(Boolean).join(' ')}
      </Caution>
      <Caution>{say(SUN.caution)}</Caution>
    </Row>
  );
}

/** One slope's hours in the sun, on a track that stands for the day. */
function Slope({ slope, day }: { slope: SlopeSun; day: PlanSun }) {
  const say = useText();
  const { fontScale } = useWindowDimensions();
  const { aspectDeg, slopeDeg, spans, firstH, lastH } = slope;
  const { dayFromH, dayToH, windowFromH, windowToH } = day;
  const percent = (hours: number): DimensionValue => `${clamp((hours / Math.max(0.01, dayToH - dayFromH)) * 100, 0, 100)}%`;
  const between = (fromH: number, toH: number) => ({ left: percent(fromH - dayFromH), width: percent(toH - fromH) });

  const tour =
    windowFromH === null || windowToH === null ? null : { fromH: Math.max(windowFromH, dayFromH), toH: Math.min(windowToH, dayToH) };
  return (
    <View accessible style={styles.slope}>
      <Text style={[styles.aspect, { width: 52 * fontScale }]}>
        {compass8(aspectDeg)} {roundHalfUp(slopeDeg)}°
      </Text>
      <View aria-hidden style={styles.track}>
        {tour && tour.toH > tour.fromH && <View style={[styles.tour, between(tour.fromH, tour.toH)]} />}
        {spans.map(({ fromH, toH }) => (
          <View key={fromH} style={[styles.lit, between(fromH, Math.min(toH, dayToH))]} />
        ))}
        {tour && tour.toH > tour.fromH && (
          <>
            <View style={[styles.edge, { left: percent(tour.fromH - dayFromH) }]} />
            <View style={[styles.edge, { left: percent(tour.toH - dayFromH) }]} />
          </>
        )}
      </View>
      <Text style={[styles.times, { width: 88 * fontScale }]}>
        {firstH === null || lastH === null ? say(SUN.none) : `${fmtClock(firstH)}–${fmtClock(lastH)}`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  day: { ...TYPE.label, fontVariant: ['tabular-nums'] },
  // Beside large text the tracks would have no room: the times then go below.
  slope: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  aspect: { ...TYPE.note, color: C.body },
  track: { flexGrow: 1, flexBasis: 80, height: 12, overflow: 'hidden', borderRadius: R.pill, backgroundColor: C.surface2 },
  tour: { position: 'absolute', top: 0, bottom: 0, backgroundColor: C.accentTint },
  lit: { position: 'absolute', top: 3, bottom: 3, borderRadius: 3, backgroundColor: C.warn },
  edge: { position: 'absolute', top: 0, bottom: 0, width: 1.5, backgroundColor: C.accent },
  times: { ...TYPE.note, marginLeft: 'auto', textAlign: 'right', fontVariant: ['tabular-nums'] },
});
