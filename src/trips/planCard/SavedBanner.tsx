import { StyleSheet, Text, View } from 'react-native';
import { roundHalfUp } from '@/core/numbers';
import type { PlanFreshness } from '@/plan/planFreshness';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { SAVED } from './copy';

/** How old a saved plan and the forecast in it are. */
export function SavedBanner({ f: { savedAgoH, forecastAgoH, dateDaysAway, stale } }: { f: PlanFreshness }) {
  const say = useText();
  const color = stale ? C.warn : C.accent;
  const age = (hours: number) => (hours < 1 ? say(SAVED.underAnHour) : say(SAVED.hours, roundHalfUp(hours)));
  const text = forecastAgoH === null ? say(SAVED.unknownForecast, age(savedAgoH)) : say(SAVED.forecast, age(savedAgoH), age(forecastAgoH));
  return (
    <View style={[styles.banner, { borderColor: color, backgroundColor: stale ? C.warnTint : C.accentTint }]}>
      <Icon name={stale ? 'time-outline' : 'bookmark-outline'} size={16} color={color} style={styles.icon} />
      <Text style={[styles.text, { color }]}>
        {text}
        {stale && `  · ${say(dateDaysAway < 0 ? SAVED.dayPassed : SAVED.refresh)}`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { flexDirection: 'row', gap: 8, marginBottom: 14, padding: 11, borderWidth: 1, borderRadius: R.sm },
  icon: { marginTop: 2 },
  text: { ...TYPE.note, flex: 1, fontWeight: '600' },
});
