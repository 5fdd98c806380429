import { StyleSheet, Text } from 'react-native';
import { PressScale } from './PressScale';
import { C } from './tokens';

/** For what few people need: it does not compete with the buttons, and is as easy to hit. */
export function QuietLink({ label, onPress, disabled }: { label: string; onPress: () => void; disabled?: boolean }) {
  return (
    <PressScale onPress={onPress} disabled={disabled} style={styles.link}>
      <Text style={styles.text}>{label}</Text>
    </PressScale>
  );
}

const styles = StyleSheet.create({
  link: { minHeight: 48, justifyContent: 'center' },
  text: { textAlign: 'center', fontSize: 15, lineHeight: 21, fontWeight: '600', color: C.accent },
});
