import { useIsFocused } from '@react-navigation/native';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { UNREACHABLE } from '@/platform/unreachable';

/** Around each screen of a navigator: one that is out of sight is out of reach, too. */
export function ScreenFrame({ children }: { children: ReactElement }) {
  return <View style={[styles.screen, !useIsFocused() && UNREACHABLE]}>{children}</View>;
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
