import { type LayoutChangeEvent, StyleSheet, Text, useWindowDimensions } from 'react-native';
import { Icon, type IconName } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { MAP_DOCK_ROW_H, MAP_SURFACE } from '../chrome/chromeLayout';

type PillProps = {
  label: string;
  /** What a screen reader says in its place, where the label is short for more. */
  spoken?: string;
  icon?: IconName;
  on?: boolean;
  /** False for a command that only looks like a choice. */
  selected?: boolean;
  /** It cannot act now. It still takes presses, and answers why. */
  greyed?: boolean;
  /** Stands out, for what should not be missed. */
  warns?: boolean;
  disabled?: boolean;
  expanded?: boolean;
  /** Breaks a long word pair over two lines. */
  narrow?: boolean;
  onPress: () => void;
  onLayout?: (event: LayoutChangeEvent) => void;
  testID?: string;
};

const MOST_SCALE = 1.4;
/** Holds the longest single word. */
const NARROW_W = 64;

export function Pill({
  label,
  spoken,
  icon,
  on = false,
  selected = on,
  greyed = false,
  warns = false,
  disabled,
  expanded,
  narrow = false,
  onPress,
  onLayout,
  testID,
}: PillProps) {
  const scale = Math.min(MOST_SCALE, Math.max(1, useWindowDimensions().fontScale));
  const color = on ? C.selInk : warns ? C.dangerInk : C.ink;
  return (
    <PressScale
      testID={testID}
      selected={selected}
      accessibilityLabel={spoken}
      disabled={disabled}
      accessibilityState={{ expanded }}
      onPress={onPress}
      onLayout={onLayout}
      style={[styles.pill, warns && styles.warns, on && styles.on]}
    >
      {icon && <Icon name={icon} size={15} color={color} />}
      <Text
        maxFontSizeMultiplier={MOST_SCALE}
        style={[styles.label, { color }, (greyed || disabled) && styles.greyed, narrow && { maxWidth: NARROW_W * scale }]}
      >
        {label}
      </Text>
    </PressScale>
  );
}

/** Pills side by side. Those that find no place go on in another line. */
export const PILL_ROW = { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 4 } as const;

const styles = StyleSheet.create({
  greyed: { opacity: 0.55 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    minWidth: 44,
    minHeight: MAP_DOCK_ROW_H,
    paddingHorizontal: 5,
    borderRadius: R.pill,
    ...MAP_SURFACE,
  },
  warns: { borderColor: C.danger },
  on: { backgroundColor: C.sel, borderColor: C.sel },
  label: { fontSize: 12.5, lineHeight: 16, fontWeight: '700', textAlign: 'center' },
});
