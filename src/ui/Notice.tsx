import { StyleSheet, Text, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { C } from './tokens';
import { TYPE } from './type';

type NoticeProps = { icon: IconName; text: string; color?: string; announced?: boolean };

/** A sentence that must not be missed, with its glyph. */
export function Notice({ icon, text, color = C.warn, announced }: NoticeProps) {
  return (
    <View style={styles.row}>
      <Icon name={icon} size={20} color={color} style={styles.icon} />
      <Text accessibilityLiveRegion={announced ? 'polite' : 'none'} style={[TYPE.body, styles.text, { color }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 9 },
  icon: { marginTop: 2 },
  text: { flexShrink: 1 },
});
