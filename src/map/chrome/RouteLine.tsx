import { useNavigation } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import type { RouteHandoff } from '@/ui/routeContext';
import { C, R } from '@/ui/tokens';
import { MAP_FAB_SIZE, MAP_SURFACE } from './chromeLayout';
import { TOP_BAR } from './copy';

/** The route that the map is about to show, or the way from the selected one to its day plan. */
export function RouteLine({ routeContext, restoredRouteContext }: RouteHandoff) {
  const say = useText();
  const navigation = useNavigation();
  if (routeContext) {
    return (
      <View style={styles.line}>
        <Text numberOfLines={2} style={styles.text}>{`${say(TOP_BAR.inspectRoute)} · ${routeContext.routeName}`}</Text>
      </View>
    );
  }
  if (!restoredRouteContext) return null;
  const plan = () => navigation.navigate('Trips', { screen: 'Today', params: { ...restoredRouteContext, contextId: Date.now() } });
  return (
    <PressScale testID="map-plan-route" onPress={plan} style={[styles.line, styles.button]}>
      <Icon name="calendar-outline" size={15} color="#fff" />
      <Text style={styles.text}>{say(TOP_BAR.planRoute)}</Text>
    </PressScale>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 7,
    minHeight: MAP_FAB_SIZE,
    paddingHorizontal: 14,
    paddingVertical: 6,
    borderRadius: R.md,
    ...MAP_SURFACE,
  },
  button: { borderRadius: R.pill, backgroundColor: C.accentDeep, borderColor: C.accent },
  text: { flexShrink: 1, fontSize: 14.5, lineHeight: 20, fontWeight: '700', color: '#fff' },
});
