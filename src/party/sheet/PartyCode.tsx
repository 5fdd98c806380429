import { StyleSheet, Text } from 'react-native';
import { C } from '@/ui/tokens';

/** To be read aloud and typed on another phone. */
export const PartyCode = ({ code, testID }: { code: string; testID: string }) => (
  <Text selectable maxFontSizeMultiplier={1.2} style={styles.code} testID={testID}>
    {code}
  </Text>
);

const styles = StyleSheet.create({
  code: { textAlign: 'center', fontSize: 28, lineHeight: 36, fontWeight: '800', letterSpacing: 2, color: C.ink },
});
