import { StyleSheet, Text, View } from 'react-native';
import { clamp } from '@/core/numbers';
import { FieldError } from './Field';
import { GlyphButton } from './GlyphButton';
import type { IconName } from './Icon';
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
  const step = (by: number) => onChange(clamp(value + by, min, max));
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

const StepButton = ({ enabled, ...button }: StepButtonProps) => (
  <GlyphButton {...button} size={46} glyphSize={20} hitSlop={6} disabled={!enabled} style={!enabled && styles.atLimit} />
);

const styles = StyleSheet.create({
  stepper: { gap: 7 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  value: { minWidth: 64, textAlign: 'center' },
  atLimit: { opacity: 0.35 },
});
