import { useEffect, useRef } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import type { Say } from '@/core/text/text';
import { type OfflineReadiness, offlineTone } from '@/terrain/packs/offlineReadiness';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { AreaPicker } from '@/ui/peakPicker/AreaPicker';
import { C, F, R } from '@/ui/tokens';
import type { ViewMode } from '../layers/mapPreferences';
import { MAP_FAB_SIZE, MAP_SURFACE } from './chromeLayout';
import { OFFLINE } from './copy';

type TopBarProps = { view: ViewMode; readiness: OfflineReadiness; detailsOpen: boolean; onToggleDetails: () => void };

/** Which peak this is, and whether it can be used without signal. */
export function TopBar({ view, readiness, detailsOpen, onToggleDetails }: TopBarProps) {
  return (
    <View pointerEvents="box-none" style={styles.bar}>
      <View pointerEvents="box-none" style={styles.chips}>
        <AreaPicker style={styles.picker} />
        <OfflineChip view={view} readiness={readiness} open={detailsOpen} onPress={onToggleDetails} />
      </View>
      <Wordmark />
    </View>
  );
}

export const OFFLINE_TONES = {
  ok: { icon: 'cloud-done-outline', color: C.accent },
  warn: { icon: 'cloud-offline-outline', color: C.warn },
  mute: { icon: 'cloud-outline', color: C.mut },
} as const;

/** Both views' readiness in words. A line breaks between the views only. */
export const readinessText = ({ view3d, view2d }: OfflineReadiness, say: Say): string =>
  [`3D ${say(OFFLINE[view3d])}`, `2D ${say(OFFLINE[view2d])}`].map((text) => text.replaceAll(' ', '\u00a0')).join(' · ');

type OfflineChipProps = { view: ViewMode; readiness: OfflineReadiness; open: boolean; onPress: () => void };

function OfflineChip({ view, readiness, open, onPress }: OfflineChipProps) {
  const say = useText();
  const tone = offlineTone(readiness);
  const { icon, color } = OFFLINE_TONES[tone];
  return (
    <PressScale
      testID="map-offline-status"
      accessibilityLabel={`${say(OFFLINE.label)} · ${readinessText(readiness, say)}`}
      accessibilityState={{ expanded: open }}
      onPress={onPress}
      style={styles.offline}
    >
      <Icon name={icon} size={16} color={color} />
      <Text style={[styles.offlineText, tone === 'warn' && { color }]}>{say(OFFLINE[readiness[`view${view}`]])}</Text>
      <Icon name={open ? 'chevron-up' : 'chevron-down'} size={12} color={C.mut} />
    </PressScale>
  );
}

const DIMS_AFTER_MS = 2000;
const DIMS_IN_MS = 600;

/** Steps back once the user has seen it. Where the chips leave no room for it, it wraps out of sight. */
function Wordmark() {
  const opacity = useRef(new Animated.Value(1)).current;
  useEffect(() => {
    const dimming = Animated.timing(opacity, { toValue: 0.6, delay: DIMS_AFTER_MS, duration: DIMS_IN_MS, useNativeDriver: true });
    dimming.start();
    return () => dimming.stop();
  }, [opacity]);
  return (
    <View aria-hidden pointerEvents="none" style={styles.wordmark}>
      <View style={styles.fullHeight} />
      <Animated.Text allowFontScaling={false} style={[styles.wordmarkText, { opacity }]}>
        {'霜嶺\nKelvaron'}
      </Animated.Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row' },
  chips: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  picker: { maxWidth: '100%' },
  offline: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: MAP_FAB_SIZE,
    paddingHorizontal: 12,
    borderRadius: R.pill,
    ...MAP_SURFACE,
  },
  offlineText: { fontSize: 13.5, lineHeight: 19, fontWeight: '600', color: C.body },
  wordmark: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', height: MAP_FAB_SIZE, overflow: 'hidden' },
  fullHeight: { height: MAP_FAB_SIZE },
  wordmarkText: {
    width: 72,
    textAlign: 'right',
    fontFamily: F.serif,
    fontSize: 14,
    lineHeight: MAP_FAB_SIZE / 2,
    color: C.ink,
    textShadowColor: 'rgba(4,8,14,.8)',
    textShadowRadius: 5,
  },
});
