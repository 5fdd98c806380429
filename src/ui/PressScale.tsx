import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef } from 'react';
import {
  type AccessibilityRole,
  type AccessibilityState,
  Animated,
  type HostInstance,
  type Insets,
  type LayoutChangeEvent,
  Pressable,
  type StyleProp,
  type View,
  type ViewStyle,
} from 'react-native';
import { haptics } from '@/platform/haptics';
import { useReducedMotion } from './reducedMotion';
import { rememberPressed, useReturnPoint } from './screenReader';

const AnimatedPressable = Animated.createAnimatedComponent(Pressable);

const PRESS_IN_MS = 80;
const PRESS_OUT_MS = 130;

export type PressScaleProps = {
  onPress?: () => void;
  onLongPress?: () => void;
  onLayout?: (event: LayoutChangeEvent) => void;
  hitSlop?: number | Insets;
  /** How far a finger may slide off before it no longer counts as a press. */
  pressRetentionOffset?: Insets;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
  /** The size that the control shrinks to under the finger. */
  scaleTo?: number;
  haptic?: boolean;
  selected?: boolean;
  testID?: string;
  accessibilityRole?: AccessibilityRole;
  accessibilityLabel?: string;
  /** What it acts on, where several controls have the same label. A screen reader says it after that. */
  of?: string;
  accessibilityHint?: string;
  accessibilityState?: AccessibilityState;
  ref?: Ref<HostInstance>;
};

/**
 * Makes anything pressable, with the same feedback and the same words to a screen reader everywhere. It takes no presses
 * while disabled or busy, or without a handler.
 */
export function PressScale({
  onPress,
  onLongPress,
  disabled = false,
  style,
  scaleTo = 0.98,
  haptic = false,
  selected,
  accessibilityRole,
  accessibilityLabel,
  of,
  accessibilityState,
  ref,
  ...rest
}: PressScaleProps) {
  const reduced = useReducedMotion();
  const control = useRef<View>(null);
  useImperativeHandle(ref, () => control.current!, []);
  useReturnPoint(rest.testID, control);
  const pressable = Boolean(onPress || onLongPress);
  const inactive = disabled || !pressable || Boolean(accessibilityState?.disabled || accessibilityState?.busy);
  const pressed = useRef(new Animated.Value(0)).current;

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of either puts the control back to rest
  useEffect(() => {
    pressed.setValue(0);
    return () => pressed.stopAnimation();
  }, [pressed, reduced, inactive]);

  function show(toValue: 0 | 1, duration: number) {
    pressed.stopAnimation();
    if (reduced || inactive) pressed.setValue(inactive ? 0 : toValue);
    else Animated.timing(pressed, { toValue, duration, useNativeDriver: true }).start();
  }

  const withHaptic = (handler: (() => void) | undefined) =>
    handler &&
    (() => {
      rememberPressed(rest.testID);
      handler();
      if (haptic) haptics.tap();
    });

  return (
    <AnimatedPressable
      {...rest}
      ref={control}
      disabled={inactive}
      onPress={withHaptic(onPress)}
      onLongPress={withHaptic(onLongPress)}
      onPressIn={() => show(1, PRESS_IN_MS)}
      onPressOut={() => show(0, PRESS_OUT_MS)}
      accessibilityRole={accessibilityRole ?? (pressable ? 'button' : undefined)}
      aria-label={of ? `${accessibilityLabel} · ${of}` : accessibilityLabel}
      aria-disabled={inactive}
      aria-busy={accessibilityState?.busy}
      aria-checked={accessibilityState?.checked}
      aria-expanded={accessibilityState?.expanded}
      aria-selected={selected === undefined ? accessibilityState?.selected : (accessibilityState?.selected ?? selected)}
      style={[
        style,
        !inactive && { opacity: pressed.interpolate({ inputRange: [0, 1], outputRange: [1, 0.92] }) },
        !reduced && { transform: [{ scale: pressed.interpolate({ inputRange: [0, 1], outputRange: [1, scaleTo] }) }] },
      ]}
    />
  );
}
