import { Pressable, StyleSheet, Text } from 'react-native';
import { UI } from '@/core/text/ui';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C } from '@/ui/tokens';

/** Keeps the emergency numbers one tap away. */
export function SafetyStrip({ onPress }: { onPress: () => void }) {
  const text = useText()(UI.safetyTitle);
  return (
    <Pressable accessibilityRole="button" accessibilityLabel={text} testID="field-safety" onPress={onPress} style={styles.strip}>
      <Icon name="shield-checkmark-outline" size={16} color={C.mut} />
      <Text style={styles.text}>{text}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  strip: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: C.hairline,
  },
  text: { fontSize: 12, fontWeight: '600', color: C.mut },
});
