import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { C } from './tokens';

export type IconName = ComponentProps<typeof Ionicons>['name'];

type IconProps = {
  name: IconName;
  size: number;
  color?: string;
  style?: StyleProp<TextStyle>;
  /** What it says to a screen reader, where no text beside it says the same. */
  label?: string;
};

export function Icon({ name, size, color = C.accent, style, label }: IconProps) {
  return <Ionicons aria-hidden={!label} aria-label={label} name={name} size={size} color={color} style={style} />;
}
