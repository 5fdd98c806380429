import { StyleSheet, Text, View } from 'react-native';
import { FieldError } from './Field';
import { Icon, type IconName } from './Icon';
import { PressScale } from './PressScale';
import { C, R } from './tokens';
import { TYPE } from './type';

type StepperProps = {
  label: string;
  value: number;
  min: number;
  max: number;
  onChange: (value: number) => void;
  decLabel: string;
  incLabel: string;
  decTestID?: string;
  incTestID?: string;
  error?: string;
};

/** A whole number, changed one by one. */
export function Stepper({ label, value, min, max, onChange, decLabel, incLabel, decTestID, incTestID, error }: StepperProps) {
  const step = (by: number) => onChange(Math.min(max, Math.max(min, value + by)));
  return (
    <View style={styles.stepper}>
      <Text style={TYPE.label}>{label}</Text>
      <View style={styles.row}>
        <StepButton icon="remove" label={decLabel} testID={decTestID} enabled={value > min} onPress={() => step(-1)} />
        <Text accessibilityLiveRegion="polite" style={[TYPE.figure, styles.value]}>
          {value}
        </Text>
        <StepButton icon="add" label={incLabel} testID={incTestID} enabled={value < max} onPress={() => step(1)} />
      </View>
      {error ? <FieldError text={error} /> : null}
    </View>
  );
}

type StepButtonProps = { icon: IconName; label: string; testID?: string; enabled: boolean; onPress: () => void };

function StepButton({ icon, label, testID, enabled, onPress }: StepButtonProps) {
  return (
    <PressScale
      onPress={onPress}
      disabled={!enabled}
      hitSlop={6}
      testID={testID}
      accessibilityRole="button"
      accessibilityLabel={label}
      style={[styles.button, !enabled && styles.atLimit]}
    >
      <Icon name={icon} size={20} color={C.ink} />
    </PressScale>
  );
}

const styles = StyleSheet.create({
  stepper: { gap: 7 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  value: { minWidth: 64, textAlign: 'center' },
  button: {
    width: 46,
    height: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: C.edgeStrong,
    borderRadius: R.pill,
  },
  atLimit: { opacity: 0.35 },
});
