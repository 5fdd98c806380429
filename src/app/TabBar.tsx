import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { useEffect, useRef } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import { pickStr } from '@/core/text/text';
import { SafetyStrip } from '@/settings/safety/SafetyStrip';
import { activityNavigation } from '@/ui/appNavigation';
import { useLang } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { MAIN_TABS, type MainTab, selectedMainTab } from '@/ui/navigation';
import { useReducedMotion } from '@/ui/reducedMotion';
import { C } from '@/ui/tokens';
import { TAB_LABELS } from './copy';
import { UnreadableNotice } from './UnreadableNotice';

/** The glyph of the selected tab, and of one that is not. */
const ICONS: Record<MainTab, readonly [selected: IconName, other: IconName]> = {
  Map: ['map', 'map-outline'],
  Trips: ['trail-sign', 'trail-sign-outline'],
  Record: ['radio-button-on', 'radio-button-on'],
  Activities: ['calendar', 'calendar-outline'],
  My: ['person-circle', 'person-circle-outline'],
};

export function MainTabBar({ state, navigation, descriptors, insets }: BottomTabBarProps) {
  const lang = useLang();
  const focused = state.routes[state.index]!;
  const lit = selectedMainTab(focused.name, state.routes);

  function press(route: (typeof state.routes)[number]) {
    const event = navigation.emit({ type: 'tabPress', target: route.key, canPreventDefault: true });
    if (!event.defaultPrevented && route.key !== focused.key) navigation.navigate(route.name, route.params);
  }

  return (
    <View style={styles.bar}>
      {/* During a tour there is no room for news that can wait. */}
      {focused.name === 'Record' ? (
        <SafetyStrip onPress={() => activityNavigation.navigate('Safety', { from: 'Record' })} />
      ) : (
        <UnreadableNotice />
      )}
      <View
        accessibilityRole="tablist"
        style={[styles.row, { paddingBottom: insets.bottom + 6, paddingLeft: insets.left, paddingRight: insets.right }]}
      >
        {MAIN_TABS.map((name) => {
          const route = state.routes.find((candidate) => candidate.name === name)!;
          const selected = name === lit;
          const color = selected ? C.accent : C.mut;
          const label = pickStr(TAB_LABELS[name], lang);
          return (
            <Pressable
              key={name}
              accessibilityRole="tab"
              accessibilityLabel={label}
              aria-selected={selected}
              testID={descriptors[route.key]?.options.tabBarButtonTestID}
              onPress={() => press(route)}
              onLongPress={() => navigation.emit({ type: 'tabLongPress', target: route.key })}
              style={styles.tab}
            >
              <HopIcon routeName={name} color={color} focused={selected} />
              <Text maxFontSizeMultiplier={1.2} style={[styles.label, { color }]}>
                {label}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

/** Hops once when its tab becomes the selected one; never at first sight, never under reduced motion. */
export function HopIcon({ routeName, color, focused }: { routeName: MainTab; color: string; focused: boolean }) {
  const reduced = useReducedMotion();
  const progress = useRef(new Animated.Value(0)).current;
  const wasFocused = useRef(focused);

  useEffect(() => {
    const becameLit = focused && !wasFocused.current;
    wasFocused.current = focused;
    if (reduced) {
      progress.stopAnimation();
      progress.setValue(0);
    } else if (becameLit) {
      progress.setValue(0);
      Animated.sequence([
        Animated.spring(progress, { toValue: 1, speed: 20, bounciness: 16, useNativeDriver: true }),
        Animated.spring(progress, { toValue: 0, speed: 12, bounciness: 8, useNativeDriver: true }),
      ]).start();
    }
  }, [focused, reduced, progress]);

  const transform = [
    { translateY: progress.interpolate({ inputRange: [0, 1], outputRange: [0, -6] }) },
    { scale: progress.interpolate({ inputRange: [0, 1], outputRange: [1, 1.18] }) },
  ];
  const [lit, unlit] = ICONS[routeName];
  return (
    <Animated.View style={{ transform }}>
      <Icon name={focused ? lit : unlit} size={22} color={color} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  bar: { backgroundColor: C.bg, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: C.hairline },
  row: { flexDirection: 'row', paddingTop: 6 },
  tab: { flex: 1, minHeight: 46, alignItems: 'center', justifyContent: 'center' },
  label: { fontSize: 10.5, lineHeight: 14, fontWeight: '600', textAlign: 'center' },
});
