import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { weatherAgeHours, weatherFetchedJst } from '@/conditions/fetchStamps';
import { compass8 } from '@/conditions/wind';
import { finite, roundHalfUp } from '@/core/numbers';
import { UI } from '@/core/text/ui';
import { PLAN_STALE_H } from '@/plan/planFreshness';
import type { PlanCell, PlanConditions } from '@/plan/tourPlan';
import type { Asked } from '@/trips/plan/inputs/usePlanWeather';
import { Btn } from '@/ui/Btn';
import { useClock, useText } from '@/ui/hooks';
import { StatGrid, StatMini } from '@/ui/Stats';
import { C } from '@/ui/tokens';
import { AgreementChip } from './AgreementChip';
import { CONDITIONS } from './copy';
import { Caution, Fact, Row } from './parts';

type Figure = PlanCell<number | null>;

const exact = (cell: Figure, unit: string): string => {
  const value = finite(cell.value);
  return value === null ? '—' : `${value}${unit}`;
};
const rounded = (cell: Figure, unit: string): string => {
  const value = finite(cell.value);
  return value === null ? '—' : `${roundHalfUp(value)}${unit}`;
};

type ConditionsBlockProps = {
  conditions: PlanConditions;
  /** The peak's routes could not be loaded either. */
  bakedUnavailable: boolean;
};

/** The weather of the plan's day, or of this hour for a plan of today. */
export const ConditionsBlock = memo(function ConditionsBlock({ conditions, bakedUnavailable }: ConditionsBlockProps) {
  const say = useText();
  const { scope, unavailable, fetchedAt, modelFetchedAt, newSnowCm, tMaxC, windKmh } = conditions;
  if (unavailable) {
    return (
      <Row title={say(CONDITIONS.title)} tier="model">
        <Fact icon="cloud-offline-outline" color={C.warn}>
          {say(UI.planNoWx)}
        </Fact>
        {!bakedUnavailable && <Caution>{say(UI.planNoWxWhat)}</Caution>}
      </Row>
    );
  }
  const loadedDeg = finite(conditions.windLoadedAspectDeg.value);
  // On a morning without signal, what the models said in the evening is all there is.
  const fetched = weatherFetchedJst(fetchedAt ?? modelFetchedAt);
  return (
    <Row title={say(CONDITIONS.title)} tier="model">
      {scope === 'day' ? <DayFigures {...conditions} /> : <FiguresNow {...conditions} />}
      <View style={styles.chips}>
        <AgreementChip label={say(CONDITIONS.ofSnow)} spread={newSnowCm.agreement} unit="cm" />
        {scope === 'day' && <AgreementChip label={say(CONDITIONS.ofTemp)} spread={tMaxC.agreement} unit="°" />}
        <AgreementChip label={say(CONDITIONS.ofWind)} spread={windKmh.agreement} unit="km/h" />
      </View>
      {loadedDeg !== null && <Fact icon="flag-outline">{say(UI.loadedHint, compass8(loadedDeg + 180) ?? '')}</Fact>}
      {fetched ? (
        <Caution>
          {newSnowCm.source} · {`${fetched} ${say(UI.fetchedSuffix)}`.trim()} / {say(UI.wxDisc)}
        </Caution>
      ) : (
        <Caution warn>{say(CONDITIONS.unknownFetch)}</Caution>
      )}
    </Row>
  );
});

export type ForecastRefresh = { asked: Asked; onPress: () => void };

/** Asks for the forecast once more. Until a newer one has come, the known one stays, and tells when it has grown old. */
export function RefreshForecast({ asked, onPress, fetchedAt }: ForecastRefresh & { fetchedAt: string | null }) {
  const say = useText();
  const oldH = useClock(() => {
    const ageH = weatherAgeHours(fetchedAt, new Date().toISOString()) ?? 0;
    return ageH >= PLAN_STALE_H && String(roundHalfUp(ageH));
  });
  return (
    <View style={styles.refresh}>
      {oldH && <Caution warn>{say(CONDITIONS.old, oldH)}</Caution>}
      <Btn kind="ghost" icon="refresh" label={say(CONDITIONS.refresh)} busy={asked === 'waiting'} onPress={onPress} testID="plan-refresh" />
      {asked === 'failed' && <Caution warn>{say(CONDITIONS.notRefreshed)}</Caution>}
    </View>
  );
}

const wind = ({ windKmh, windFromDeg }: PlanConditions): string =>
  [rounded(windKmh, ' km/h'), finite(windKmh.value) !== null && compass8(windFromDeg.value)].filter(Boolean).join(' ');

function DayFigures(day: PlanConditions) {
  const say = useText();
  const maxC = rounded(day.tMaxC, '');
  return (
    <StatGrid columns={2}>
      <StatMini v={maxC === '—' ? maxC : `${maxC}/${rounded(day.tMinC, '')}°`} k={say(CONDITIONS.temp)} />
      <StatMini v={rounded(day.newSnowCm, ' cm')} k={say(CONDITIONS.snow)} />
      <StatMini v={wind(day)} k={say(CONDITIONS.windMax)} />
      <StatMini v={rounded(day.gustKmh, ' km/h')} k={say(UI.wxGustMax)} />
      <StatMini v={exact(day.precipMm, ' mm')} k={say(UI.wxPrecip)} />
    </StatGrid>
  );
}

function FiguresNow(now: PlanConditions) {
  const say = useText();
  return (
    <StatGrid columns={2}>
      <StatMini v={rounded(now.tempC, '°')} k={say(CONDITIONS.temp)} />
      <StatMini v={rounded(now.newSnowCm, ' cm')} k={say(CONDITIONS.snow24)} />
      <StatMini v={wind(now)} k={say(CONDITIONS.wind)} />
      <StatMini v={rounded(now.gustKmh, ' km/h')} k={say(UI.wxGust)} />
      <StatMini v={exact(now.freezingLevelM, ' m')} k={say(CONDITIONS.freezing)} />
    </StatGrid>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  refresh: { gap: 8, marginTop: 12 },
});
