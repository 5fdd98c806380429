import { StyleSheet, Text } from 'react-native';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C } from '@/ui/tokens';
import type { ViewMode } from '../layers/mapPreferences';
import { MAP_FAB_SIZE, MAP_SURFACE } from './chromeLayout';
import { MAP_VIEW } from './copy';

/** Leads to the other of the two views. */
export function ViewSwitch({ view, onSwitch }: { view: ViewMode; onSwitch: (view: ViewMode) => void }) {
  const say = useText();
  const other = view === '3d' ? '2d' : '3d';
  const name = other.toUpperCase();
  return (
    <PressScale
      testID={`map-view-${other}`}
      accessibilityLabel={`${say(MAP_VIEW)}: ${name}`}
      onPress={() => onSwitch(other)}
      style={styles.button}
    >
      <Icon name={other === '2d' ? 'map-outline' : 'cube-outline'} size={17} color={C.ink} />
      <Text maxFontSizeMultiplier={1.2} style={styles.name}>
        {name}
      </Text>
    </PressScale>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    // Large text makes it grow.
    minWidth: MAP_FAB_SIZE,
    minHeight: MAP_FAB_SIZE,
    paddingVertical: 5,
    borderRadius: MAP_FAB_SIZE / 2,
    ...MAP_SURFACE,
  },
  name: { color: C.ink, fontSize: 10, fontWeight: '700', lineHeight: 12 },
});
