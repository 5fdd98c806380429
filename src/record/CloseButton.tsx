import type { StyleProp, ViewStyle } from 'react-native';
import { StyleSheet } from 'react-native';
import { pickStr } from '@/core/text/text';
import { useLang } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { RECORD_COPY } from './copy';

/** Closes a sheet that covers the screen. */
export function CloseButton({ onPress, style, testID }: { onPress: () => void; style?: StyleProp<ViewStyle>; testID?: string }) {
  return (
    <PressScale onPress={onPress} accessibilityLabel={pickStr(RECORD_COPY.close, useLang())} testID={testID} style={[styles.button, style]}>
      <Icon name="close" size={22} color={C.ink} />
    </PressScale>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 46,
    height: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: C.edge,
    borderRadius: R.pill,
    backgroundColor: 'rgba(20,29,40,.92)',
  },
});
