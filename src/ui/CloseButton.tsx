import type { StyleProp, ViewStyle } from 'react-native';
import { StyleSheet } from 'react-native';
import { pickStr } from '@/core/text/text';
import { WORDS } from '@/core/text/words';
import { GlyphButton } from '@/ui/GlyphButton';
import { useLang } from '@/ui/hooks';
import { C } from '@/ui/tokens';

/** Closes a sheet that covers the screen. */
export function CloseButton({ onPress, style, testID }: { onPress: () => void; style?: StyleProp<ViewStyle>; testID?: string }) {
  const label = pickStr(WORDS.close, useLang());
  return <GlyphButton icon="close" label={label} onPress={onPress} testID={testID} style={[styles.button, style]} />;
}

const styles = StyleSheet.create({ button: { borderColor: C.edge, backgroundColor: 'rgba(20,29,40,.92)' } });
