import type { ViewStyle } from 'react-native';

/** Keeps the Tab key out of a screen that is not shown. The phone does so by itself. */
export const UNREACHABLE: ViewStyle = {};
