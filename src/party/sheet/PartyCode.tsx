import { StyleSheet, Text } from 'react-native';
import { C } from '@/ui/tokens';

/** To be read aloud and typed on another phone, and so in one line: it has no room to grow with the text. */
export const PartyCode = ({ code, testID }: { code: string; testID: string }) => (
  <Text selectable numberOfLines={1} adjustsFontSizeToFit maxFontSizeMultiplier={1} style={styles.code} testID={testID}>
    {code}
  </Text>
);

const styles = StyleSheet.create({
  code: { textAlign: 'center', fontSize: 28, lineHeight: 36, fontWeight: '800', letterSpacing: 2, color: C.ink },
});
