import { useEffect, useRef } from 'react';
import { Animated, type EasingFunction } from 'react-native';

/** Goes from `rest` to `away` and back without end while `moving`, each way in `halfMs`, after a first wait. Otherwise it rests. */
export function useBreath(
  moving: boolean,
  [rest, away]: readonly [rest: number, away: number],
  halfMs: number,
  easing?: EasingFunction,
  waitMs = 0,
): Animated.Value {
  const breath = useRef(new Animated.Value(rest)).current;

  useEffect(() => {
    if (!moving) return;
    const half = (toValue: number) => Animated.timing(breath, { toValue, duration: halfMs, easing, useNativeDriver: true });
    const loop = Animated.loop(Animated.sequence([half(away), half(rest)]));
    const start = setTimeout(() => loop.start(), waitMs);
    return () => {
      clearTimeout(start);
      loop.stop();
      breath.setValue(rest);
    };
  }, [breath, moving, rest, away, halfMs, easing, waitMs]);

  return breath;
}
