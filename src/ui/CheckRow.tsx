import { StyleSheet, Text, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { PressScale } from './PressScale';
import { C } from './tokens';
import { TYPE } from './type';

const ICONS = {
  check: { on: 'checkbox', off: 'square-outline' },
  radio: { on: 'radio-button-on', off: 'radio-button-off' },
} satisfies Record<string, { on: IconName; off: IconName }>;

type CheckRowProps = {
  label: string;
  note?: string;
  checked: boolean;
  onPress: () => void;
  kind?: keyof typeof ICONS;
  /** Of the label. */
  color?: string;
  disabled?: boolean;
  testID?: string;
};

export function CheckRow({ label, note, checked, onPress, kind = 'check', color, disabled = false, testID }: CheckRowProps) {
  return (
    <PressScale
      onPress={onPress}
      disabled={disabled}
      scaleTo={0.985}
      testID={testID}
      accessibilityRole={kind === 'radio' ? 'radio' : 'checkbox'}
      accessibilityLabel={note ? `${label} ${note}` : label}
      accessibilityState={{ checked }}
      style={[styles.row, disabled && styles.disabled]}
    >
      <Icon name={checked ? ICONS[kind].on : ICONS[kind].off} size={22} color={checked ? C.ink : C.mut} />
      <View style={styles.texts}>
        <Text style={[TYPE.label, checked && styles.checked, color ? { color } : null]}>{label}</Text>
        {note ? <Text style={TYPE.note}>{note}</Text> : null}
      </View>
    </PressScale>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12, paddingVertical: 13 },
  disabled: { opacity: 0.45 },
  texts: { flex: 1, gap: 2 },
  checked: { fontWeight: '600', color: C.ink },
});
