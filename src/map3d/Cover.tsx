import { useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { LivingBackdrop } from '@/ui/LivingBackdrop';

const FADE_MS = 200;
/** A weak signal must not keep the mountain from the user. */
const MOST_WAIT_MS = 3000;

type CoverProps = {
  /** The mountain stands in the picture. */
  drawn: boolean;
  /** It has its colours, or will not get any. */
  dressed: boolean;
  lively: boolean;
};

/** Hides the picture until there is something to see. */
export function Cover({ drawn, dressed, lively }: CoverProps) {
  const opacity = useRef(new Animated.Value(1)).current;
  const [waited, setWaited] = useState(false);
  const [gone, setGone] = useState(false);
  useEffect(() => {
    if (!drawn) return;
    const timer = setTimeout(() => setWaited(true), MOST_WAIT_MS);
    return () => clearTimeout(timer);
  }, [drawn]);
  const lifted = drawn && (dressed || waited);
  useEffect(() => {
    if (lifted) Animated.timing(opacity, { toValue: 0, duration: FADE_MS, useNativeDriver: true }).start(() => setGone(true));
  }, [lifted, opacity]);
  if (gone) return null;
  return (
    <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, { opacity }]}>
      <LivingBackdrop lively={lively} />
    </Animated.View>
  );
}
