import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { C } from './tokens';

export type IconName = ComponentProps<typeof Ionicons>['name'];

type IconProps = { name: IconName; size: number; color?: string; style?: StyleProp<TextStyle> };

/** A picture beside a text that says the same; screen readers pass over it. */
export function Icon({ name, size, color = C.accent, style }: IconProps) {
  return <Ionicons aria-hidden name={name} size={size} color={color} style={style} />;
}
