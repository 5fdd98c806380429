import { StyleSheet, Text, View } from 'react-native';
import { PressScale } from './PressScale';
import { C, R } from './tokens';

type ChipProps = {
  label: string;
  sub?: string;
  on?: boolean;
  onPress?: () => void;
  badge?: string;
  badgeTone?: 'warn';
  disabled?: boolean;
  testID?: string;
};

/** One choice of several. */
export function Chip({ label, sub, on, onPress, badge, badgeTone, disabled = false, testID }: ChipProps) {
  const badgeColor = badgeTone === 'warn' ? (on ? '#8a5a10' : C.warn) : on ? C.accentDeep : C.accent;
  const content = (
    <>
      <Text style={[styles.label, on && styles.labelOn]}>{label}</Text>
      {sub ? <Text style={[styles.sub, on && styles.subOn]}>{sub}</Text> : null}
      {badge ? <Text style={[styles.badge, { color: badgeColor }]}>{badge}</Text> : null}
    </>
  );
  const style = [styles.chip, sub ? styles.withSub : null, on && styles.on, disabled && styles.disabled];
  if (!onPress) return <View style={style}>{content}</View>;
  return (
    <PressScale
      onPress={onPress}
      haptic={on === false}
      disabled={disabled}
      testID={testID}
      selected={on}
      accessibilityRole="button"
      accessibilityLabel={[label, sub, badge].filter(Boolean).join(' · ')}
      style={style}
    >
      {content}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  chip: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 48,
    maxWidth: '100%',
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: R.pill,
    backgroundColor: 'rgba(255,255,255,.05)',
  },
  withSub: { borderRadius: R.md },
  on: { backgroundColor: C.sel },
  disabled: { opacity: 0.45 },
  label: { textAlign: 'center', fontSize: 15, lineHeight: 20, fontWeight: '600', color: C.body },
  labelOn: { fontWeight: '800', color: C.selInk },
  sub: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'], color: C.mut },
  subOn: { color: '#4d5d70' },
  badge: { fontSize: 11.5, lineHeight: 15, fontWeight: '700' },
});
