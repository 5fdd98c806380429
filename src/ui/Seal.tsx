import { StyleSheet, Text, View } from 'react-native';
import { C, F } from './tokens';

/** The brand's seal: the first character of its name, cut into red. */
export function Seal({ size }: { size: number }) {
  return (
    <View aria-hidden style={[styles.seal, { width: size, height: size, borderRadius: 0.3 * size }]}>
      <Text allowFontScaling={false} style={[styles.character, { fontSize: 0.57 * size, lineHeight: 0.74 * size }]}>
        霜
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  seal: { alignItems: 'center', justifyContent: 'center', backgroundColor: C.brand },
  character: { fontFamily: F.serif, color: '#f7ede3' },
});
