import { StyleSheet, Text, TextInput, type TextInputProps, View } from 'react-native';
import { Icon } from './Icon';
import { C, R } from './tokens';
import { TYPE } from './type';

type FieldProps = Pick<
  TextInputProps,
  'maxLength' | 'multiline' | 'editable' | 'keyboardType' | 'autoCapitalize' | 'autoComplete' | 'textContentType' | 'testID'
> & {
  label: string;
  value: string;
  onChangeText: (text: string) => void;
  error?: string;
  /** Gives way to an error. */
  hint?: string;
};

export function Field({ label, error, hint, multiline = false, editable = true, ...input }: FieldProps) {
  return (
    <View style={styles.field}>
      <Text aria-hidden style={TYPE.label}>
        {label}
      </Text>
      <TextInput
        {...input}
        multiline={multiline}
        editable={editable}
        aria-label={label}
        autoCorrect={false}
        selectionColor={C.accent}
        placeholderTextColor={C.faint}
        style={[styles.input, multiline && styles.multiline, !editable && styles.fixed, error ? styles.wrong : null]}
      />
      {error ? <FieldError text={error} /> : hint ? <Text style={TYPE.note}>{hint}</Text> : null}
    </View>
  );
}

/** Read out when it appears or changes. */
export function FieldError({ text, testID }: { text: string; testID?: string }) {
  return (
    <View testID={testID} style={styles.error}>
      <Icon name="alert-circle" size={14} color={C.dangerInk} style={styles.errorIcon} />
      <Text accessibilityLiveRegion="polite" style={styles.errorText}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 7 },
  input: {
    minHeight: 46,
    paddingVertical: 11,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: C.edge,
    borderRadius: R.md,
    backgroundColor: C.surface2,
    fontSize: 16,
    color: C.ink,
  },
  multiline: { minHeight: 88, textAlignVertical: 'top' },
  fixed: { opacity: 0.6 },
  wrong: { borderColor: C.danger },
  error: { flexDirection: 'row', gap: 6 },
  errorIcon: { marginTop: 3 },
  errorText: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600', color: C.dangerInk },
});
