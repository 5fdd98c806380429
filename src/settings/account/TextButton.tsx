import { StyleSheet, Text } from 'react-native';
import { Icon, type IconName } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C } from '@/ui/tokens';

type TextButtonProps = { label: string; onPress: () => void; icon?: IconName; color?: string; disabled?: boolean; testID?: string };

export function TextButton({ label, onPress, icon, color = C.accent, disabled = false, testID }: TextButtonProps) {
  return (
    <PressScale disabled={disabled} onPress={onPress} testID={testID} style={[styles.button, disabled && styles.resting]}>
      {icon && <Icon name={icon} size={18} color={color} />}
      <Text style={[styles.label, { color }]}>{label}</Text>
    </PressScale>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', gap: 9, minHeight: 48 },
  label: { flexShrink: 1, fontSize: 15.5, lineHeight: 21, fontWeight: '600' },
  resting: { opacity: 0.45 },
});
