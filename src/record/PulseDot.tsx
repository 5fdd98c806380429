import { useEffect, useRef } from 'react';
import { Animated } from 'react-native';
import { useReducedMotion } from '@/ui/reducedMotion';

const HALF_PULSE_MS = 700;

/** Breathes slowly while something goes on. */
export function PulseDot({ color }: { color: string }) {
  const reduced = useReducedMotion();
  const opacity = useRef(new Animated.Value(1)).current;

  useEffect(() => {
    if (reduced) return;
    const fade = (toValue: number) => Animated.timing(opacity, { toValue, duration: HALF_PULSE_MS, useNativeDriver: true });
    const pulse = Animated.loop(Animated.sequence([fade(0.25), fade(1)]));
    pulse.start();
    return () => {
      pulse.stop();
      opacity.setValue(1);
    };
  }, [reduced, opacity]);

  return <Animated.View style={{ width: 8, height: 8, marginRight: 8, borderRadius: 4, backgroundColor: color, opacity }} />;
}
