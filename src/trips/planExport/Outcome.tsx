import { StyleSheet, Text } from 'react-native';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

/** How a press turned out, right below its button. */
export function Outcome({ text, failed = false }: { text: string; failed?: boolean }) {
  return (
    <Text accessibilityLiveRegion="polite" style={[TYPE.body, styles.text, failed && styles.failed]}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({ text: { textAlign: 'center', color: C.accent }, failed: { color: C.warn } });
