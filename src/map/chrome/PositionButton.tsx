import { StyleSheet } from 'react-native';
import type { PositionLine } from '@/recording/position/positionLine';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C } from '@/ui/tokens';
import { MAP_FAB_SIZE, MAP_SURFACE } from './chromeLayout';
import { SHOW_OVERVIEW } from './copy';

type PositionButtonProps = {
  position: PositionLine | null;
  /** The colour of the position on the map; null while none is shown. */
  shownAs: string | null;
  onPress: () => void;
  onLongPress: () => void;
};

export function PositionButton({ position, shownAs, onPress, onLongPress }: PositionButtonProps) {
  const say = useText();
  return (
    <PressScale
      testID="map-locate"
      accessibilityLabel={position?.label ?? say(SHOW_OVERVIEW)}
      onPress={onPress}
      onLongPress={onLongPress}
      style={styles.button}
    >
      <Icon name={shownAs ? 'locate' : 'locate-outline'} size={22} color={shownAs ?? (position?.warns ? C.warn : C.ink)} />
    </PressScale>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: MAP_FAB_SIZE,
    height: MAP_FAB_SIZE,
    borderRadius: MAP_FAB_SIZE / 2,
    ...MAP_SURFACE,
  },
});
