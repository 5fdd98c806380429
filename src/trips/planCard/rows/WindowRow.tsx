import { StyleSheet, Text, View } from 'react-native';
import { fmtClock } from '@/core/calendar';
import { clamp } from '@/core/numbers';
import { hourOfDay, type TourWindow } from '@/plan/time/tourWindow';
import type { PlanCell } from '@/plan/tourPlan';
import type { PlanHour } from '@/plan/weather/planHours';
import { Caution, Fact, FetchedAt, Note, Quiet, Row, RowHead } from '@/trips/planCard/parts';
import { useText } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { WINDOW } from './copy';

/** From departure to return, with the forecast of these hours. */
export function WindowRow({ window, fetchedAt }: { window: PlanCell<TourWindow> | null; fetchedAt: string | null }) {
  const say = useText();
  if (!window) return null;
  const { startH, endH, nextDay, vsSunsetH, hours, inCloudH, snowCm, maxWindKmh } = window.value;
  const legend = [
    say(WINDOW.legend, inCloudH === null ? say(WINDOW.durationUnknown) : `${inCloudH}/${hours.length}h`),
    maxWindKmh !== null && say(WINDOW.maxWind, maxWindKmh),
    snowCm !== null && snowCm > 0 && say(WINDOW.snow, snowCm),
  ];
  return (
    <Row title={say(WINDOW.title)} tier="estimate">
      <Fact icon="play-outline">
        {fmtClock(startH)} → {fmtClock(nextDay ? hourOfDay(endH) : endH)}
        {nextDay && <Quiet> {say(WINDOW.nextDay)}</Quiet>}
        {vsSunsetH !== null && (
          <Text style={{ color: vsSunsetH > 0 ? C.warn : C.accent }}>
            {'  '}
            {vsSunsetH > 0 ? say(WINDOW.afterSunset, vsSunsetH) : say(WINDOW.beforeSunset, Math.abs(vsSunsetH))}
          </Text>
        )}
      </Fact>
      {hours.length > 0 && (
        <>
          <RowHead title={say(WINDOW.hours)} tier="model" />
          <View aria-hidden style={styles.strip}>
            {hours.map((hour) => (
              <Hour key={hour.h} hour={hour} />
            ))}
          </View>
          <Caution>{legend.filter(Boolean).join(' · ')}</Caution>
          <FetchedAt stamp={fetchedAt} />
        </>
      )}
      <Note of={window} />
    </Row>
  );
}

function Hour({ hour: { h, cloudPct, summitInCloud } }: { hour: PlanHour }) {
  return (
    <View style={styles.hour}>
      <View style={styles.box}>
        {cloudPct === null ? (
          <Text maxFontSizeMultiplier={1.3} style={styles.mark}>
            ?
          </Text>
        ) : (
          <View style={[styles.bar, { height: 3 + 0.17 * clamp(cloudPct, 0, 100), backgroundColor: summitInCloud ? C.warn : C.accent }]} />
        )}
      </View>
      <Text maxFontSizeMultiplier={1.3} style={styles.mark}>
        {h % 3 === 0 ? h : ' '}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexDirection: 'row' },
  hour: { flex: 1, alignItems: 'center' },
  box: { width: '100%', height: 20, alignItems: 'center', justifyContent: 'flex-end' },
  bar: { width: '78%', minWidth: 4, borderRadius: 2 },
  mark: { ...TYPE.foot, lineHeight: 16, fontSize: 11.5, fontVariant: ['tabular-nums'] },
});
