import type { ViewStyle } from 'react-native';

export const UNREACHABLE = { visibility: 'hidden' } as ViewStyle;
