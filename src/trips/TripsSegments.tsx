import { type NavigationProp, useNavigation, useRoute } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import { T4 } from '@/core/text/text';
import type { TripsRouteParams } from '@/ui/appNavigation';
import { useText } from '@/ui/hooks';
import { PressScale } from '@/ui/PressScale';
import { C, R, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

const SEGMENTS = [
  { name: 'Routes', testID: 'trips-routes', label: T4('ルート', 'Routes', '路線', '路线') },
  { name: 'Today', testID: 'trips-plan', label: T4('マイプラン', 'My plans', '我的計畫', '我的计划') },
] as const;

/** Stands below the header of both screens of the Trips tab and leads to the other one, which keeps its parameters. */
export function TripsSegments() {
  const say = useText();
  const navigation = useNavigation<NavigationProp<TripsRouteParams>>();
  const { name: shown } = useRoute();
  return (
    <View accessibilityRole="tablist" style={styles.row}>
      {SEGMENTS.map(({ name, testID, label }) => (
        <PressScale
          key={name}
          testID={testID}
          accessibilityRole="tab"
          selected={name === shown}
          onPress={() => navigation.navigate(name, undefined, { merge: true })}
          style={[styles.segment, name === shown && styles.shown]}
        >
          <Text style={[TYPE.label, styles.label, name === shown && styles.labelShown]}>{say(label)}</Text>
        </PressScale>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    gap: 4,
    marginHorizontal: SPACE.side,
    marginBottom: SPACE.gap,
    padding: 4,
    borderRadius: R.pill,
    backgroundColor: C.surface2,
  },
  segment: { flex: 1, alignItems: 'center', justifyContent: 'center', minHeight: 44, paddingHorizontal: 8, borderRadius: R.pill },
  shown: { backgroundColor: C.accentTint },
  label: { textAlign: 'center', color: C.mut },
  labelShown: { fontWeight: '700', color: C.ink },
});
