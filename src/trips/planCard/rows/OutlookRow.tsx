import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { ModelAgreement } from '@/conditions/weatherModels';
import { roundHalfUp } from '@/core/numbers';
import type { PlanCell } from '@/plan/tourPlan';
import type { OutlookDay, PlanOutlook } from '@/plan/weather/outlook';
import { monthDay } from '@/trips/plan/planDates';
import { modelRange } from '@/trips/planCard/AgreementChip';
import { FetchedAt, Row } from '@/trips/planCard/parts';
import { useJapanToday, useText } from '@/ui/hooks';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { OUTLOOK } from './copy';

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

const METRICS = [
  { id: 'temp', figure: 'tMax', unit: '°C', label: OUTLOOK.temp },
  { id: 'wind', figure: 'windMax', unit: 'km/h', label: OUTLOOK.wind },
  { id: 'snow', figure: 'newSnow', unit: 'cm', label: OUTLOOK.snow },
] as const;

type Metric = (typeof METRICS)[number];

type WeatherOutlookProps = { outlook: PlanOutlook; selectedDate: string; onPickDate?: (date: string) => void };

/** The coming days for one figure of the weather. They stay in the calendar's order and are never judged. */
function WeatherOutlook({ outlook, selectedDate, onPickDate }: WeatherOutlookProps) {
  const say = useText();
  const today = useJapanToday();
  const [metric, setMetric] = useState<Metric>(METRICS[1]);
  return (
    <View style={styles.block}>
      <View accessibilityRole="tablist" style={styles.tabs}>
        {METRICS.map((candidate) => {
          const isChosen = candidate === metric;
          return (
            <PressScale
              key={candidate.id}
              testID={`outlook-${candidate.id}`}
              accessibilityRole="tab"
              selected={isChosen}
              onPress={() => setMetric(candidate)}
              style={[styles.tab, isChosen && styles.tabOn]}
            >
              <Text style={[styles.tabText, isChosen && styles.tabTextOn]}>{say(candidate.label)}</Text>
            </PressScale>
          );
        })}
      </View>
      <Text style={TYPE.note}>
        {selectedDate.slice(0, 4)} · {say(metric.label)} · {metric.unit}
      </Text>
      <View>
        {outlook.days.map((day) => (
          <Day
            key={day.date}
            day={day}
            metric={metric}
            isToday={day.date === today}
            isPlanned={day.date === selectedDate}
            onPick={onPickDate}
          />
        ))}
      </View>
      <Text style={TYPE.foot}>{say(OUTLOOK.foot)}</Text>
    </View>
  );
}

type DayProps = {
  day: OutlookDay;
  metric: Metric;
  isToday: boolean;
  isPlanned: boolean;
  onPick: ((date: string) => void) | undefined;
};

function Day({ day, metric, isToday, isPlanned, onPick }: DayProps) {
  const say = useText();
  const { date, coarse } = day;
  const models = day[metric.figure];
  const apart = models?.agreement === 'diverge';
  const value = figureOf(models, metric.unit) ?? say(OUTLOOK.noData);
  const basis = say(models?.mean == null ? OUTLOOK.noData : apart ? OUTLOOK.range : models.n > 1 ? OUTLOOK.mean : OUTLOOK.single);
  const spoken = [date, say(metric.label), value, apart && say(OUTLOOK.range), coarse && say(OUTLOOK.coarse)];
  return (
    <PressScale
      testID={`outlook-day-${date}`}
      selected={onPick && isPlanned}
      accessibilityLabel={onPick && spoken.filter(Boolean).join(', ')}
      onPress={onPick && (() => onPick(date))}
      scaleTo={0.985}
      style={[styles.day, isPlanned && styles.planned]}
    >
      <View style={styles.date}>
        <Text style={[styles.dateText, isPlanned && styles.plannedText]}>{monthDay(date)}</Text>
        {isToday && <Text style={TYPE.foot}>{say(OUTLOOK.today)}</Text>}
      </View>
      <View style={styles.value}>
        <Text style={[styles.valueText, apart && styles.apart]}>{value}</Text>
        <Text style={TYPE.foot}>{coarse ? `${basis} · ${say(OUTLOOK.coarse)}` : basis}</Text>
      </View>
      {isPlanned && (
        <Text aria-hidden style={styles.dot}>
          ●
        </Text>
      )}
    </PressScale>
  );
}

/** Where the models are far apart their mean would be nobody's forecast. */
function figureOf(models: ModelAgreement | null, unit: string): string | null {
  if (models?.mean == null) return null;
  const range = models.agreement === 'diverge' ? modelRange(models) : null;
  return `${range ?? roundHalfUp(models.mean)} ${unit}`;
}

const styles = StyleSheet.create({
  block: { gap: 8 },
  tabs: { flexDirection: 'row', gap: 4, padding: 4, borderRadius: R.md, backgroundColor: C.surface2 },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center', minHeight: 44, paddingHorizontal: 4, borderRadius: R.sm },
  tabOn: { backgroundColor: C.sel },
  tabText: { textAlign: 'center', fontSize: 14, lineHeight: 19, fontWeight: '600', color: C.mut },
  tabTextOn: { color: C.selInk },
  day: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    paddingVertical: 6,
    paddingHorizontal: 10,
    borderRadius: R.sm,
  },
  planned: { backgroundColor: C.accentTint },
  date: { minWidth: 56 },
  dateText: { ...TYPE.label, fontVariant: ['tabular-nums'] },
  plannedText: { fontWeight: '700', color: C.ink },
  value: { flex: 1 },
  valueText: { ...TYPE.label, fontWeight: '700', color: C.ink, fontVariant: ['tabular-nums'] },
  apart: { color: C.warn },
  dot: { fontSize: 11, color: C.accent },
});
