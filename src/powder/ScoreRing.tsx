import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, Text } from 'react-native';
import { Ring } from '@/ui/Ring';
import { useReducedMotion } from '@/ui/reducedMotion';
import { C } from '@/ui/tokens';
import { powderScoreText } from './powderWording';

const GROW_MS = 600;

/** A powder score out of 100. */
export function ScoreRing({ score, size, stroke }: { score: number | null; size: number; stroke: number }) {
  const progress = useGrowth((score ?? 0) / 100);
  const text = powderScoreText(score);
  return (
    <Ring progress={progress} size={size} stroke={stroke}>
      <Text
        allowFontScaling={false}
        accessibilityLabel={score === null ? text : `${text}/100`}
        style={[styles.score, { fontSize: size < 64 ? 15 : 18 }]}
      >
        {text}
      </Text>
    </Ring>
  );
}

/** Runs from 0 to the value whenever that changes. */
function useGrowth(value: number): number {
  const reduced = useReducedMotion();
  const [shown, setShown] = useState(0);
  useEffect(() => {
    if (reduced) {
      setShown(value);
      return;
    }
    const growing = new Animated.Value(0);
    growing.addListener((at) => setShown(at.value));
    const run = Animated.timing(growing, { toValue: value, duration: GROW_MS, easing: Easing.out(Easing.cubic), useNativeDriver: false });
    run.start();
    return () => run.stop();
  }, [value, reduced]);
  return shown;
}

const styles = StyleSheet.create({ score: { fontWeight: '800', fontVariant: ['tabular-nums'], color: C.ink } });
