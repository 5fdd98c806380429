import { type ReactNode, useEffect, useRef } from 'react';
import { Animated } from 'react-native';
import { useReducedMotion } from './reducedMotion';

const RISE_MS = 420;
const RISE_BY = 8;

/** Lets its content come up into its place, once. */
export function Rise({ delayMs = 0, children }: { delayMs?: number; children: ReactNode }) {
  const reduced = useReducedMotion();
  const shown = useRef(new Animated.Value(reduced ? 1 : 0)).current;

  useEffect(() => {
    const rise = Animated.timing(shown, {
      toValue: 1,
      duration: reduced ? 0 : RISE_MS,
      delay: reduced ? 0 : delayMs,
      useNativeDriver: true,
    });
    rise.start();
    return () => rise.stop();
  }, [shown, reduced, delayMs]);

  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [RISE_BY, 0] });
  return <Animated.View style={{ opacity: shown, transform: [{ translateY }] }}>{children}</Animated.View>;
}
