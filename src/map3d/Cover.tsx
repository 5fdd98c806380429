import { useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';

const FADE_MS = 200;

/** Hides the empty picture until the mountain stands in it. */
export function Cover({ lifted }: { lifted: boolean }) {
  const opacity = useRef(new Animated.Value(1)).current;
  const [gone, setGone] = useState(false);
  useEffect(() => {
    if (lifted) Animated.timing(opacity, { toValue: 0, duration: FADE_MS, useNativeDriver: true }).start(() => setGone(true));
  }, [lifted, opacity]);
  return gone ? null : <Animated.View pointerEvents="none" style={[styles.cover, { opacity }]} />;
}

const styles = StyleSheet.create({ cover: { ...StyleSheet.absoluteFill, backgroundColor: '#0e1521' } });
