import { useIsFocused } from '@react-navigation/native';
import { type ReactElement, useEffect } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { UNREACHABLE } from '@/platform/unreachable';

/** Around each screen of a navigator: one that is out of sight is out of reach, too, and takes its keyboard with it. */
export function ScreenFrame({ children }: { children: ReactElement }) {
  const focused = useIsFocused();
  useEffect(() => {
    if (!focused) Keyboard.dismiss();
  }, [focused]);
  return <View style={[styles.screen, !focused && UNREACHABLE]}>{children}</View>;
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
